/*
 * Drives one school's cooperative with a reproducible stream of random requests, and compares the
 * ledger with the stored records after every fifth step. Requests go through one helper, which
 * logs them and stops the run at a status of 500 or more; refusals are logged and let through. The
 * steps draw their targets from the records as they stand, so one can act on what earlier ones
 * made. All draws share one seeded generator, so adding or reordering a draw changes the rest of
 * the run. The clock stands still between jumps of some weeks, each followed by a new sign-in.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { openTrial } from '../../engine/trial.ts'
import { balanceOf as ledgerBalance, booksOf, sumsOf } from '../ledger.ts'
import { balanceOf, categoryOf } from '../members/accounts.ts'
import { valueOf } from '../store/stock.ts'
import { chartOf, holdsMoney, sum } from './common.ts'
import { balanceSheet, cashFlow, trialBalance } from './statements.ts'

const day = 24 * 60 * 60 * 1000

/**
 * An officer's year, at random: set-up and migration, the counter, loans, the store, payroll, assets, vouchers, and the
 * closing of the year. Whatever was refused, the books agree with members, shelves and register.
 */
test.each([
  [1, 'admin@sekolah2.test', 300],
  [2, 'admin@sekolah2.test', 300],
  [3, 'ketuakoperasi', 40],
])('random bookings keep the books in agreement (%i, %s)', { timeout: 60_000 }, async (seed, login, count) => {
  // Date alone is faked, so code that waits on a real timer still proceeds. The time stays at this
  // moment until it is set again.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-10T03:00:00Z') })
  onTestFinished(() => void vi.useRealTimers())
  const trial = openTrial()
  // `ask` reads the token at the moment of the call, so the sign-in after a jump of the clock has
  // to assign this same variable.
  let { token, user } = (await trial.login(login)).data
  const records = trial.school.store.of(user.tenant_id)
  const done: string[] = []
  async function ask(method: string, path: string, body?: object) {
    const answer = await trial.send(token, method, `cooperative/${path}`, body)
    done.push(`${answer.status} ${method} ${path} ${JSON.stringify(body) ?? ''} ${answer.message ?? ''}`)
    // A refusal is an ordinary outcome here, a server error is not. The last five calls go into
    // the message because the cause often lies in an earlier one.
    if (answer.status >= 500) throw new Error(done.slice(-5).join('\n'))
    return answer
  }
  const today = () => new Date().toISOString().slice(0, 10)

  let state = seed
  // The product stays below about 1.04e14, well within exact integers, so a seed repeats its run.
  // From seed 1 the first state is 48,271, and below(5) gives 1. A seed of 0 would stay at 0.
  const below = (limit: number) => (state = (state * 48_271) % 2_147_483_647) % limit
  // An empty list gives undefined: the remainder by 0 is NaN, which is no index. The state itself
  // still moves on normally.
  const one = <Row>(rows: readonly Row[]) => rows[below(rows.length)]
  const amount = () => one([1, 1000, 5000, 20_000, 50_000, 123_457, 240_000])!
  // Counting from the first of the month keeps a day such as the 31st from spilling over into the
  // next one. In March 2026, monthAgo(3) gives December 2025.
  const monthAgo = (months: number) => {
    const date = new Date(`${today().slice(0, 7)}-01T00:00:00Z`)
    date.setUTCMonth(date.getUTCMonth() - months)
    return { year: date.getUTCFullYear(), month: date.getUTCMonth() + 1 }
  }

  const members = () => records.find('cooperative/members')
  const person = (n: number) => ({ memberNo: `A-${n}`, name: `Anggota ${n}` })
  const opening = () => {
    // Goods that are not listed yet would stand in the books alone.
    const stock = records.find('cooperative/products').length && amount() * 3
    // The capital line takes whatever balances the others: cash 90,000, no stock, debt 1000 and
    // savings 5000 leave 86,000. It can also fall below zero, as with cash 90, debt 1 and savings
    // 240,000.
    const [cash, debt, saved] = [amount() * 90, amount(), amount()]
    return ask('POST', 'setup/opening-balance', {
      mode: 'ANNUAL_TRANSITION',
      cutoffDate: '2026-01-01',
      entries: [
        { accountCode: '1010', type: 'DEBIT', amount: cash },
        { accountCode: '1030', type: 'DEBIT', amount: stock },
        { accountCode: '1020', type: 'DEBIT', amount: debt },
        { accountCode: '2010', type: 'CREDIT', amount: saved },
        { accountCode: '3010', type: 'CREDIT', amount: cash + stock + debt - saved },
      ],
    })
  }
  // Four lines drawn from eight people often repeat a number within one file or from an earlier
  // import; the name follows from the number, so the two never contradict each other here.
  const importLines = () =>
    ask('POST', 'setup/import-subledger', {
      members: Array.from({ length: 4 }, () => ({
        ...person(below(8)),
        savings: { pokok: one([0, 50_000]), wajib: below(2) * amount(), sukarela: below(2) * amount() },
        ...(below(4) === 0 && { activeLoan: { remainingPrincipal: amount(), remainingMonths: 1 + below(5) } }),
      })),
    })

  async function migrate() {
    await opening()
    return importLines()
  }

  // The loop picks among these with equal chance and ignores what they return. A step of the form
  // `below(n) || ask(...)` therefore sends its request once in n times and otherwise does nothing.
  const steps: Record<string, () => unknown> = {
    migrate,
    importLines,
    // Products are purged only together with the opening balances. The choices are drawn before
    // the one-in-twelve chance, so the generator moves on even when nothing is sent.
    reset() {
      const purgeOpeningBalances = !below(2)
      const purgeProducts = purgeOpeningBalances && !below(3)
      const purge = { purgeTransactions: true, purgeOpeningBalances, purgeProducts }
      return below(12) || ask('POST', 'setup/reset-simulation-data', purge)
    },
    complete: () => ask('POST', 'setup/complete'),
    // Without members the path reads members/undefined/terminate, which has to be refused like any
    // unknown id. Other steps lean on the same `?.id`.
    leave: () => below(5) || ask('POST', `members/${one(members())?.id}/terminate`),
    cash() {
      const account = one(records.find('cooperative/savings'))
      const type = one(['DEPOSIT', 'DEPOSIT', 'WITHDRAWAL'])
      return ask('POST', `savings/${account?.id}/transactions`, { type, amount: amount(), description: 'Loket' })
    },
    correct: () =>
      ask('POST', `savings/transactions/${one(records.find('cooperative/saving-transactions'))?.id}/reverse`, {
        reason: 'Salah',
      }),
    borrow: () =>
      ask('POST', 'loans', {
        memberId: one(members())?.id,
        amount: 100_000 + amount(),
        duration: 1 + below(5),
        interestRate: 1.25,
      }),
    decide: () =>
      ask('PUT', `loans/${one(records.find('cooperative/loans', { status: 'PENDING' }))?.id}/status`, {
        status: 'APPROVED',
      }),
    repay() {
      const loan = one(records.find('cooperative/loans', { status: 'APPROVED' }))
      return ask('POST', `loans/installments/${one(loan?.installments ?? [])?.id}/pay`)
    },
    async product() {
      await ask('POST', 'toko/categories', { name: 'ATK' })
      const price = { price: amount(), costPrice: amount() }
      return ask('POST', 'toko', {
        ...price,
        code: `P${below(9)}`,
        name: 'Barang',
        category: 'ATK',
        stock: below(20),
        unit: 'pcs',
      })
    },
    reprice() {
      const product = one(records.find('cooperative/products'))
      return ask('PUT', `toko/${product?.id}`, { ...product, costPrice: amount() })
    },
    buy: () =>
      ask('POST', 'toko/stock-in', {
        paymentMethod: one(['CASH', 'CREDIT']),
        shippingFee: below(2) * 5000,
        items: [
          { productId: one(records.find('cooperative/products'))?.id, quantity: 1 + below(9), costPrice: amount() },
        ],
      }),
    // The member may be left out even when payment is to come from savings, so the refusal of that
    // pair is tried as well.
    sell: () =>
      ask('POST', 'toko/checkout', {
        paymentMethod: one(['CASH', 'SAVING']),
        cashAmount: 9_000_000,
        pin: '907152',
        memberId: one([undefined, one(members())?.id]),
        items: [{ productId: one(records.find('cooperative/products'))?.id, quantity: 1 + below(5) }],
      }),
    count: () =>
      ask('PUT', `toko/${one(records.find('cooperative/products'))?.id}/stock`, {
        newStock: below(30),
        reason: 'Hitung',
      }),
    unlist: () => below(4) || ask('DELETE', `toko/${one(records.find('cooperative/products'))?.id}`),
    payroll: () =>
      ask('POST', 'payroll/post', {
        ...monthAgo(below(3)),
        savingCodes: one([['WAJIB'], []]),
        includeLoans: !!below(2),
      }),
    // The month is drawn apart from that of `payroll`, so this also tries to cancel months that
    // were not posted.
    unpay: () => ask('POST', 'payroll/cancel', monthAgo(below(3))),
    asset: () =>
      ask('POST', 'assets', {
        name: 'Kulkas',
        category: 'OTHER',
        location: 'Toko',
        condition: 'GOOD',
        status: 'IN_USE',
        purchaseDate: one([today(), '2026-02-03', '2022-01-05']),
        purchasePrice: amount() * 3,
        usefulLifeMonths: 1 + below(60),
        postToLedger: true,
        fundingSource: one(['CASH', 'RESERVE_CAPITAL']),
      }),
    depreciate: () => ask('POST', 'assets/depreciation', monthAgo(below(4))),
    writeOff() {
      const asset = one(records.find('cooperative/asset'))
      return ask('PUT', `assets/${asset?.id}`, { ...asset, status: one(['WRITTEN_OFF', 'IDLE']) })
    },
    unregister: () => ask('DELETE', `assets/${one(records.find('cooperative/asset'))?.id}`),
    spend: () =>
      ask('POST', 'expenses', {
        date: today(),
        amount: amount(),
        categoryCode: '5025',
        paymentMethod: one(['CASH', 'BANK_TRANSFER']),
        description: 'Servis',
      }),
    earn: () =>
      ask('POST', 'deposits', {
        date: today(),
        amount: amount() * 90,
        accountCode: '4030',
        receivedVia: 'BANK_TRANSFER',
        description: 'Sewa',
      }),
    unspend: () => ask('DELETE', `expenses/${one(records.find('cooperative/cash-voucher'))?.id}`),
    // The instalment is the first unpaid one of an approved loan of the same member, and goes
    // along half the time. Savings and loan then travel in a single request.
    async teller() {
      const member = one(members())
      const account = one(records.find('cooperative/savings', { memberId: member?.id ?? '' }))
      const loan = one(records.find('cooperative/loans', { memberId: member?.id ?? '', status: 'APPROVED' }))
      const next = loan?.installments.find(({ status }) => status === 'UNPAID')
      return ask('POST', 'teller', {
        memberId: member?.id,
        savingsTransactions: [{ savingId: account?.id, type: one(['DEPOSIT', 'WITHDRAWAL']), amount: amount() }],
        loanInstallments: next && below(2) ? [{ installmentId: next.id, installmentNo: 1 }] : [],
      })
    },
    bill() {
      const bill = one(records.find('cooperative/bill-products'))!
      return ask('POST', 'ppob/transaction', { productId: bill.id, customerNo: '081234567891', amount: bill.price })
    },
    // Both accounts come from the same list, so they can be equal, and the dates lie on either
    // side of the turn of the year that `closeYear` may have closed.
    transfer: () =>
      ask('POST', 'transfers', {
        date: one([today(), '2025-12-30', '2026-01-02']),
        amount: amount(),
        fromAccountCode: one(['1010', '1011', '1040']),
        toAccountCode: one(['1010', '1011', '1040']),
      }),
    // The two codes are drawn separately, so the checkout may name a voucher from an earlier step
    // or one that does not exist.
    async voucher() {
      await ask('POST', 'toko/vouchers', { code: `V${below(9)}`, discount: amount() })
      return ask('POST', 'toko/checkout', {
        paymentMethod: one(['CASH', 'SAVING']),
        cashAmount: 9_000_000,
        pin: '907152',
        voucherCode: `V${below(9)}`,
        memberId: one([undefined, one(members())?.id]),
        items: [{ productId: one(records.find('cooperative/products'))?.id, quantity: 1 + below(5) }],
      })
    },
    // A count spans several steps: one opens the draft, later ones enter a figure each, and one in
    // three of those also completes it. Sales may fall in between.
    async stocktake() {
      const count = records.find('cooperative/opname', { status: 'DRAFT' })[0]
      if (!count) return ask('POST', 'toko/opname')
      await ask('PUT', `toko/opname/${count.id}/items`, {
        productId: one(records.find('cooperative/products'))?.id,
        physicalStock: below(30),
      })
      return below(3) || ask('POST', `toko/opname/${count.id}/complete`)
    },
    async savingKind() {
      await ask('POST', 'accounts', { code: '2040', name: 'Tabungan Raya', type: 'LIABILITY' })
      await ask('POST', 'accounts', { code: '1040', name: 'Bank Kedua', type: 'ASSET' })
      const kinds = records.find('cooperative/saving-categories')
      const change = { isActive: !!below(4), defaultAmount: one([0, 5000]) }
      const raya = { code: 'RAYA', name: 'Hari Raya', accountCode: '2040', isMandatory: true }
      await ask('POST', 'saving-categories', { ...raya, ...change })
      return ask('PUT', `saving-categories/${one(kinds)?.id}`, change)
    },
    verify: () => ask('POST', `members/${one(members())?.id}/verify`),
    async join() {
      const people = await ask('GET', 'members/candidates?type=TEACHER&limit=3')
      return ask('POST', 'members/bulk', {
        personType: 'guru',
        personIds: people.data.map(({ id }: { id: string }) => id),
      })
    },
    // The clock moves at most ten times by 26 days, to 25 November 2026, so 2026 is still running
    // whenever it is drawn. The four steps are sent in order even after a refusal.
    async closeYear() {
      const year = one([2025, 2026])!
      const [startDate, endDate] = [`${year}-01-01`, `${year}-12-31`]
      await ask('POST', 'shu/periods', { year, startDate, endDate, totalRevenue: 0, totalExpense: 0 })
      const period = records.find('cooperative/shu-period', { year })[0]
      for (const step of ['sync', 'calculate', 'approve', 'distribute'])
        await ask('POST', `shu/periods/${period?.id}/${step}`)
    },
  }

  const net = (code: string) =>
    ledgerBalance(
      chartOf(records).find((account) => account.code === code)!,
      sumsOf(booksOf(records)).get(code),
    )

  /** The ledger's figures beside those of its sources, after the last steps. */
  function expectAgreement() {
    const after = done.slice(-12)
    const { debit, credit } = trialBalance(records, {}).summary
    const { totalAssets, totalLiabilitiesAndEquity } = balanceSheet(records, {}).summary
    const cash = sum(
      chartOf(records)
        .filter(holdsMoney)
        .map(({ code }) => net(code)),
    )
    // The zeros make an account with no savers be compared too. A kind of saving booked to a code
    // without a key here would turn the sum into NaN and fail the comparison.
    const saved: Record<string, number> = { 2010: 0, 2020: 0, 2030: 0 }
    if (records.find('cooperative/account', { code: '2040' })[0]) saved['2040'] = 0
    for (const account of records.find('cooperative/savings'))
      saved[categoryOf(records, account).accountCode]! += balanceOf(records, account.id)
    const products = records.find('cooperative/products')
    // Account 1020 is held against principal alone: interest is left out, and so are loans that
    // are pending or no longer approved.
    const running = records.find('cooperative/loans', { status: 'APPROVED' }).flatMap((loan) => loan.installments)
    const owed = running.filter(({ status }) => status === 'UNPAID').map(({ principal }) => principal)
    // A written-off asset must have left both its cost in 1510 and its wear in 1520, so it counts
    // towards neither sum.
    const assets = records.find('cooperative/asset').filter(({ status }) => status !== 'WRITTEN_OFF')
    const worn = sum(assets.flatMap(({ depreciation }) => Object.values(depreciation)))
    // The recent calls stand on both sides, so they never differ but are printed with a failure.
    // 1520 is expected as a negative figure; `worn && -worn` keeps a plain 0 from becoming -0,
    // which toEqual tells apart.
    expect({
      after,
      debit,
      totalAssets,
      closingCash: cashFlow(records, {}).summary.closingCash,
      ...Object.fromEntries(['1020', '1030', '1510', '1520', ...Object.keys(saved)].map((code) => [code, net(code)])),
    }).toEqual({
      after,
      debit: credit,
      totalAssets: totalLiabilitiesAndEquity,
      closingCash: cash,
      ...saved,
      1020: sum(owed),
      // Without products, what the opening balance holds is still to be listed.
      1030: products.length ? sum(products.map(valueOf)) : Math.max(0, net('1030')),
      1510: sum(assets.map(({ purchasePrice }) => purchasePrice)),
      1520: worn && -worn,
    })
    expect(records.find('cooperative/savings').filter(({ id }) => balanceOf(records, id) < 0)).toEqual([])
  }

  // The other logins begin with a chart and a first migration; this one starts from the books its
  // school already has, which the check below takes as they are.
  if (login !== 'ketuakoperasi') {
    await ask('POST', 'setup/initialize-coa')
    await migrate()
  }
  expectAgreement()
  for (let n = 1; n <= count; n++) {
    await one(Object.values(steps))!()
    if (n % 5 === 0) expectAgreement()
    if (n % 30) continue
    // A jump covers 15 to 26 days, so months turn over during the run.
    vi.setSystemTime(Date.now() + (15 + below(12)) * day)
    ;({ token } = (await trial.login(login)).data) // the former session has ended
  }
  // Keeps the run from passing because nearly everything was refused: 300 steps need more than 60
  // accepted calls. A step may log several, and those of the set-up count too.
  expect(done.filter((line) => line.startsWith('200')).length).toBeGreaterThan(count / 5)
})
