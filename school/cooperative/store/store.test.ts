/*
 * Drives the store through its HTTP interface and checks that the records and the ledger tell the
 * same story afterwards. Each test opens its own trial through open(), which returns request
 * helpers bound to that trial's records and tokens. Most of the tests end in, or pass through,
 * expectAgreement, which compares stock, savings and turnover with their ledger accounts. The
 * expected figures come from the seeded shelves, so a changed price, stock or order there changes
 * the results here.
 */
import { expect, test } from 'vitest'

import { sumBy } from '../../../src/cooperative/rules.ts'
import { today } from '../../engine/clock.ts'
import { openTrial } from '../../engine/trial.ts'
import { pick, scatter } from '../../seed/names.ts'
import { sumsOf } from '../ledger.ts'
import { balanceOf, categoryOf } from '../members/accounts.ts'
import { valueOf } from './stock.ts'

/**
 * The helpers close over one trial, so the tokens and records they use belong together and must
 * not be mixed with those of another call.
 */
function open() {
  const trial = openTrial()
  const { records } = trial
  const tokens = new Map<string, string>()
  /** Also reads bare answers, and names an attempt. */
  async function ask(who: string, method: string, path: string, data?: object, attempt = '') {
    // An account logs in at its first request only; later requests reuse the token.
    if (!tokens.has(who)) tokens.set(who, (await trial.login(who)).data.token)
    const headers = {
      Authorization: `Bearer ${tokens.get(who)}`,
      'Content-Type': 'application/json',
    }
    // An empty attempt adds nothing to the address. The attempt starts the query string itself, so
    // it can't be combined with a path that already has one.
    const response = await trial.school.app.request(`/api/cooperative/${path}${attempt && `?attempt=${attempt}`}`, {
      method,
      headers,
      ...(data && { body: JSON.stringify(data) }),
    })
    const body = await response.json()
    return { status: response.status, body, data: body.data, message: body.message }
  }
  // The given sale is spread last and overrides the defaults. By default it is 3 × 4000 = 12,000,
  // paid with far more cash than needed, so that a test about something else isn't refused for
  // short cash.
  const sell = (sale: object, attempt = '') =>
    ask(
      'toko',
      'POST',
      'toko/checkout',
      { items: [{ productId: 'atk-001', quantity: 3 }], paymentMethod: 'CASH', cashAmount: 5_000_000, ...sale },
      attempt,
    )
  // Debit minus credit, so accounts that grow on the credit side, such as 2010 and 4010, come out
  // negative and are negated by expectAgreement.
  const booked = (code: string) => {
    const { debit, credit } = sumsOf([records.find('cooperative/journal')]).get(code)!
    return debit - credit
  }
  // Counts only savings whose category is booked to 2010, because those of a category with another
  // account would not be part of that balance.
  const saved = () =>
    sumBy(
      records.find('cooperative/savings').filter((one) => categoryOf(records, one).accountCode === '2010'),
      ({ id }) => balanceOf(records, id),
    )
  // Holds for any moment between requests. A product's movements must add up to its stock, seeded
  // stock included, and account 1030 must equal stock times cost price. A deleted product is no
  // longer in the sum, so its value must have left the account too.
  function expectAgreement() {
    const products = records.find('cooperative/products')
    const moved = (productId: string) =>
      sumBy(records.find('cooperative/stock-movements', { productId }), ({ masuk, keluar }) => masuk - keluar)
    expect(products.map(({ id }) => moved(id))).toEqual(products.map(({ stock }) => stock))
    expect({ stock: booked('1030'), savings: -booked('2010'), turnover: -booked('4010') }).toEqual({
      stock: sumBy(products, valueOf),
      savings: saved(),
      turnover: sumBy(records.find('cooperative/sales'), ({ total }) => total),
    })
    // Comparing with an empty list makes a failure show the overdrawn accounts.
    expect(records.find('cooperative/savings').filter(({ id }) => balanceOf(records, id) < 0)).toEqual([])
  }
  return {
    ...trial,
    ask,
    sell,
    booked,
    expectAgreement,
    stock: (id: string) => records.get('cooperative/products', id)!.stock,
  }
}

/**
 * Meant to be spread over a sale; it replaces the payment method and adds the member and PIN.
 */
const fromSavings = { paymentMethod: 'SAVING', memberId: 'anggota-guru', pin: '907152' }

test("at closing time stock, ledger, cash box and members' balances agree", async () => {
  const { ask, sell, booked, records, expectAgreement } = open()
  expectAgreement()
  const cash = booked('1010')
  const products = records.find('cooperative/products')
  // Quantities run from 1 to 4. Every sixth sale is paid from savings and every fourth uses a
  // voucher, so n = 0, 12, 24, 36 and 48 do both. Spreading `false` adds no fields. The answers
  // are not checked here, since goods may run out on the way; the report below must still count
  // more than 30 sales.
  for (let n = 0; n < 60; n++) {
    const items = [0, 7].map((step) => ({ productId: pick(products, scatter(n) + step).id, quantity: 1 + (n % 4) }))
    await sell({ items, ...(n % 6 === 0 && fromSavings), ...(n % 4 === 0 && { voucherCode: 'hemat5' }) })
  }
  // Costs 10 × 3300 + 7000 = 40,000 in cash, the amount taken off at the end of the test.
  const receipt = { shippingFee: 7000, items: [{ productId: 'atk-001', quantity: 10, costPrice: 3300 }] }
  const day: Parameters<typeof ask>[] = [
    ['toko', 'POST', 'toko/stock-in', { ...receipt, paymentMethod: 'CASH' }],
    [
      'toko',
      'POST',
      'toko/stock-in',
      { paymentMethod: 'CREDIT', items: [{ productId: 'atk-002', quantity: 5, costPrice: 6000 }] },
    ],
    ['toko', 'POST', 'toko', { code: 'B1', name: 'Baru', category: 'makanan', price: 900, costPrice: 700, stock: 9 }],
    ['toko', 'PUT', 'toko/atk-004', { ...records.get('cooperative/products', 'atk-004'), costPrice: 2000, stock: 999 }],
    ['toko', 'PUT', 'toko/srg-001/stock', { newStock: 1 }],
    ['toko', 'DELETE', 'toko/srg-002'],
    ['toko', 'POST', 'toko/opname/opname-2/complete'],
    ['guru', 'POST', 'ppob/transaction', { productId: 'ppob-1', customerNo: '081234567', amount: 12_000 }],
  ]
  for (const request of day) {
    // Some answers carry no `success` field and count as successful when the status is 200. The
    // path stands on both sides so that a failure names its request.
    const { status, body } = await ask(...request)
    expect([request[2], status, body.success ?? true]).toEqual([request[2], 200, true])
  }
  expectAgreement()
  const { data } = await ask('toko', 'GET', `toko/reports/summary?startDate=${today()}&endDate=${today()}`)
  expect(data.totalTransactions).toBeGreaterThan(30)
  // The cash account may change only by the cash sales and the one receipt paid in cash. The
  // receipt on credit must leave it alone.
  expect(booked('1010') - cash).toBe(data.paymentBreakdown.CASH.total - 40_000)
})

test('a refused sale says why and books nothing; a repeated one is made once', async () => {
  const { sell, stock, records, expectAgreement } = open()
  const entries = records.find('cooperative/journal').length
  // Each row changes the default sale in one respect and gives the message expected. In the first,
  // atk-001 is available but only 4 of atk-005 are left, so the whole sale must be undone. 11,999
  // is one short of 12,000. The last asks for exactly the 12 in stock, so that the balance is what
  // fails, at 12 × 155,000 = 1,860,000.
  const refusals: [object, RegExp][] = [
    [
      {
        items: [
          { productId: 'atk-001', quantity: 1 },
          { productId: 'atk-005', quantity: 5 },
        ],
      },
      /Stok Penghapus tidak mencukupi/,
    ],
    [{ items: [{ productId: 'atk-001', quantity: -1 }] }, /minimal 1/],
    [{ cashAmount: 11_999 }, /Uang tunai kurang/],
    [{ voucherCode: 'MERDEKA' }, /kedaluwarsa/],
    [{ paymentMethod: 'SAVING' }, /hanya untuk anggota/],
    [{ ...fromSavings, pin: '111111' }, /PIN transaksi salah/],
    [
      { ...fromSavings, memberId: 'anggota-siswa', items: [{ productId: 'srg-006', quantity: 12 }] },
      /Saldo tidak mencukupi/,
    ],
  ]
  for (const [sale, reason] of refusals) expect((await sell(sale)).message).toMatch(reason)
  expect([stock('atk-001'), records.find('cooperative/journal').length]).toEqual([180, entries])

  const before = balanceOf(records, 'anggota-guru-sukarela')
  // The shared attempt key makes the second request a repeat: it gets the first answer again, and
  // stock falls once, from 180 to 177, as savings do by 12,000.
  const first = await sell(fromSavings, 'key')
  expect((await sell(fromSavings, 'key')).data).toEqual(first.data)
  expect([stock('atk-001'), first.data.member.sukarelaBalance, balanceOf(records, 'anggota-guru-sukarela')]).toEqual([
    177,
    before,
    before - 12_000,
  ])
  // A service sells although its stock is 0. The discount stops at the price, 2 × 300 = 600, so
  // the total is 0 and not negative.
  const service = await sell({ items: [{ productId: 'jsa-001', quantity: 2 }], voucherCode: 'HEMAT5' })
  expect(service.data).toMatchObject({ total: 0, discount: 600 })
  expectAgreement()
})

test('an exchanged voucher costs its points and works once, for its owner', async () => {
  const { ask, sell } = open()
  const points = async () => (await ask('guru', 'GET', 'toko/points/me')).data.balance
  // The member needs points first; this sale of 155,000 must earn at least the 10 exchanged below.
  await sell({ memberId: 'anggota-guru', items: [{ productId: 'srg-006', quantity: 1 }] })
  const before = await points()
  expect((await ask('koperasi', 'POST', 'toko/points/exchange', { points: 100 })).status).toBe(409)
  const { code: voucherCode } = (await ask('guru', 'POST', 'toko/points/exchange', { points: 10 })).data
  expect(await points()).toBe(before - 10)
  expect((await ask('siswa', 'GET', 'toko/vouchers/me')).data).toEqual([])
  // The refusal must not use the voucher up, because its owner spends it next: 12,000 − 2000 =
  // 10,000.
  expect((await sell({ voucherCode, memberId: 'anggota-siswa' })).status).toBe(409)
  expect((await sell({ voucherCode, memberId: 'anggota-guru' })).data.total).toBe(10_000)
  expect((await sell({ voucherCode, memberId: 'anggota-guru' })).message).toMatch(/sudah pernah/)
})

test('a count corrects each of its products, keeps what was sold meanwhile, and the books follow', async () => {
  const { ask, sell, stock, expectAgreement } = open()
  // 60 on the shelf and 4 more found make 64; srg-002 is left uncounted and must keep its stock.
  const [found, uncounted] = [stock('srg-001')! + 4, stock('srg-002')]
  await ask('toko', 'PUT', 'toko/opname/opname-2/items', { productId: 'atk-001', physicalStock: 178 })
  await ask('toko', 'PUT', 'toko/opname/opname-2/items', { productId: 'srg-001', physicalStock: found })
  // Sells 3 of atk-001 between count and completion. The count found 178 of 180, so completing
  // takes off 2 and the result is 180 − 3 − 2 = 175, not 178.
  await sell({})
  await ask('toko', 'POST', 'toko/opname/opname-2/complete')
  expect([stock('srg-001'), stock('srg-002')]).toEqual([found, uncounted])
  expectAgreement()
  // A second completion is refused, or the difference would be applied twice.
  expect((await ask('toko', 'POST', 'toko/opname/opname-2/complete')).status).toBe(409)
  expect(stock('atk-001')).toBe(175)
})

test("shoppers see no costs and nobody else's purchases", async () => {
  const { ask } = open()
  // The pattern catches any field whose name begins with "cost" as well as the other member's id,
  // wherever they are nested.
  for (const path of ['toko', 'ppob', 'toko/sales/me'])
    expect(JSON.stringify((await ask('siswa', 'GET', path)).body)).not.toMatch(/"cost|anggota-guru/)
  for (const path of [
    'suppliers',
    'toko/sales',
    'toko/stock-in',
    'toko/export',
    'toko/vouchers',
    'toko/reports/stock',
    'toko/points/anggota-guru',
  ]) {
    expect([path, (await ask('siswa', 'GET', path)).status]).toEqual([path, 403])
  }
})

test('an import names its bad row and saves the others', async () => {
  const { upload, records, expectAgreement } = open()
  const { data } = await upload('toko', 'cooperative/toko/import', [
    ['Kode', 'Nama Produk', 'Kategori', 'Harga Modal', 'Harga Jual', 'Stok'],
    ['001', 'Lem', 'Alat Tulis', '2.000', '3.000', '5'],
    ['002', 'Gunting', 'Alat Tulis', '2000', '-1', '5'],
    ['ATK-001', 'Buku Tulis', 'Alat Tulis', '3100', '4500', '1'],
  ])
  // The header is row 1, so the negative price stands in row 3. '2.000' and '3.000' use the point
  // for thousands. The known code ATK-001 takes the new prices but keeps its stock of 180, and
  // expectAgreement then requires the stock account to follow the new cost.
  expect(data).toMatchObject({ created: 1, updated: 1, errors: [{ row: 3 }] })
  expect(records.find('cooperative/products', { code: '001' })).toMatchObject([{ price: 3000, stock: 5 }])
  expect(records.get('cooperative/products', 'atk-001')).toMatchObject({ price: 4500, stock: 180 })
  expectAgreement()
})

test('a payment from savings leaves the account of the books that the cooperative has chosen for them', async () => {
  const { ask, sell, booked, records } = open()
  const kind = 'cooperative/saving-categories'
  records.put(kind, { ...records.get(kind, 'sukarela')!, accountCode: '2030' })
  // Read after the category has moved to 2030, so that only the two payments below make a
  // difference: 12,000 + 12,000 = 24,000 debited there and nothing on 2010.
  const [usual, chosen] = [booked('2010'), booked('2030')]
  await sell(fromSavings)
  await ask('guru', 'POST', 'ppob/transaction', { productId: 'ppob-1', customerNo: '081234', amount: 12_000 })
  expect([booked('2010') - usual, booked('2030') - chosen]).toEqual([0, 24_000])
})
