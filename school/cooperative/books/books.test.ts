/*
 * Tests the cooperative's books one rule at a time, mostly through requests and in places by
 * writing to the ledger or the store directly. `open` signs in to a fresh trial and returns a
 * request helper bound to that session, so a test that moves the clock far ahead signs in again
 * before it sends more. Two shared checks close many of the tests: one holds the statements
 * against each other, the other adds the members' savings and loans. Where a test changes stored
 * records by hand, it does so to reach a state before the request under test.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { Refusal } from '../../engine/action.ts'
import { addDays, today } from '../../engine/clock.ts'
import type { Records } from '../../engine/store.ts'
import { openTrial } from '../../engine/trial.ts'
import { credit, debit, entriesOf, post, reverse } from '../ledger.ts'
import { balanceOf, categoryOf, movementsOf } from '../members/accounts.ts'
import { chartOf, lastYear, sum } from './common.ts'
import { balanceSheet, cashFlow, incomeStatement, trialBalance } from './statements.ts'

/**
 * The helper keeps the token of this sign-in for good. `records` reads the store without a
 * session, so it stays usable after the clock has moved.
 */
async function open(login = 'ketuakoperasi') {
  const trial = openTrial()
  const { token, user } = (await trial.login(login)).data
  const records = trial.school.store.of(user.tenant_id)
  const ask = (method: string, path: string, body?: object) => trial.send(token, method, `cooperative/${path}`, body)
  return { trial, records, ask }
}

/** Debits less credits. */
function net(records: Records, code: string) {
  // An account that is not in the trial balance counts as 0. Savings and other debts come out
  // negative: a credit balance of 100,000 gives -100,000.
  const row = trialBalance(records, {}).rows.find((one) => one.code === code)
  return row ? row.debit - row.credit : 0
}

function expectSoundBooks(records: Records) {
  const { summary } = trialBalance(records, {})
  expect(summary.debit).toBe(summary.credit)
  const sheet = balanceSheet(records, {}).summary
  expect(sheet.totalAssets).toBe(sheet.totalLiabilitiesAndEquity)
  // Cash is taken to be 1010 and 1011 alone, so this check does not suit a test that moves money
  // into another bank account.
  expect(cashFlow(records, {}).summary.closingCash).toBe(sum([net(records, '1010'), net(records, '1011')]))
}

function expectBooksAgreeWithMembers(records: Records) {
  expectSoundBooks(records)
  for (const code of ['2010', '2020', '2030']) {
    const accounts = records.find('cooperative/savings').filter((one) => categoryOf(records, one).accountCode === code)
    // The ledger's side is negative and the members' side positive, so they cancel: -100,000 in
    // the books and 100,000 across the accounts make 0.
    expect(net(records, code) + sum(accounts.map(({ id }) => balanceOf(records, id)))).toBe(0)
  }
  const running = records.find('cooperative/loans', { status: 'APPROVED' }).flatMap((loan) => loan.installments)
  // What is owed is the principal of unpaid instalments of approved loans. Interest is no part of
  // it, and an instalment counts as paid once it has a paidDate.
  expect(net(records, '1020')).toBe(sum(running.filter(({ paidDate }) => !paidDate).map(({ principal }) => principal)))
}

// Postings go straight to the ledger, past the requests and their own checks, so the ledger itself
// has to refuse what is wrong. A seed always gives the same sequence.
test.each([1, 2, 3])('random postings, reversals and closings leave the books balanced (%i)', async (seed) => {
  const { records, ask } = await open('admin@sekolah2.test')
  await ask('POST', 'accounts/ensure-defaults')
  let state = seed
  const below = (limit: number) => (state = (state * 48_271) % 2_147_483_647) % limit
  // 9999 is drawn beside the chart's own codes, so that some lines name an account that does not
  // exist. Parent accounts are among the codes too and are refused for another reason.
  const codes = [...chartOf(records).map(({ code }) => code), '9999']
  const code = () => codes[below(codes.length)]!
  const call = { records, announce: () => {} }
  const closed = new Map<string, unknown>()
  const outcomes = new Set<string>()

  for (let n = 1; n <= 400; n++) {
    // Day 0 is 2020-01-01 and the last possible one, 1459, is 2023-12-30, so every date falls
    // within the four years that can be closed below.
    const date = addDays('2020-01-01', below(4 * 365))
    // One to three debits between 0.01 and 10,000,000.00, so cents are exercised as well as whole
    // amounts.
    const amounts = Array.from({ length: 1 + below(3) }, () => (1 + below(1e9)) / 100)
    // One posting in ten has a credit that is 0.01 too high and must be refused as unbalanced,
    // however small the difference.
    const lines = [
      ...amounts.map((amount) => debit(code(), amount)),
      credit(code(), sum(amounts) + (below(10) ? 0 : 0.01)),
    ]
    const before = entriesOf(records)
    let isRefused = false
    try {
      // About one step in four reverses an entry, which may itself be a reversal or already
      // reversed. While there are no entries it always posts.
      if (below(4) || !before.length) post(call, `AJP-${n}`, date, lines)
      else reverse(call, before[below(before.length)]!.reference, 'Koreksi', date)
    } catch (error) {
      // Only refusals are expected; anything else ends the test instead of being taken for one.
      if (!(error instanceof Refusal)) throw error
      // Keeps the kind of refusal, not its wording. A message that matches none is stored as an
      // empty string, which the final check allows, since it asks only that the four kinds occur.
      outcomes.add(/tidak seimbang|akun induk|tidak ada|sudah ditutup/.exec(error.message)?.[0] ?? '')
      isRefused = true
    }
    // A refused posting must leave nothing behind, not even a part of its lines.
    expect(entriesOf(records).length - before.length).toBeLessThanOrEqual(isRefused ? 0 : 1)
    if (n % 120 === 0) {
      // Three different years are closed, at steps 120, 240 and 360. With seed 1 these are 2022,
      // 2023 and 2020; the fourth year stays open.
      const year = 2020 + ((seed + n / 120) % 4)
      const [startDate, endDate] = [`${year}-01-01`, `${year}-12-31`]
      const { id } = (await ask('POST', 'shu/periods', { year, startDate, endDate, totalRevenue: 9, totalExpense: 2 }))
        .data
      await ask('POST', `shu/periods/${id}/calculate`)
      await ask('POST', `shu/periods/${id}/approve`)
      // Read just after approval, to be compared at the end. A later posting that slipped into the
      // closed year would change it.
      closed.set(String(year), incomeStatement(records, { from: startDate, to: endDate }))
    }
    // Checked after refused steps as well, and after the closings.
    expectSoundBooks(records)
  }

  expect([...outcomes]).toEqual(expect.arrayContaining(['tidak seimbang', 'akun induk', 'tidak ada', 'sudah ditutup']))
  expect(records.find('cooperative/closing')).toHaveLength(3)
  for (const [year, statement] of closed) {
    const span = { from: `${year}-01-01`, to: `${year}-12-31` }
    expect(incomeStatement(records, span)).toEqual(statement)
    // Codes are compared as text, so '4030' and '5025' come after '4' while '3020' does not. That
    // leaves revenue and expenses, which the closing entry must have brought back to nothing,
    // although the statement above still shows the year's result.
    const results = entriesOf(records, span).flatMap(({ lines }) =>
      lines.filter(({ accountCode }) => accountCode > '4'),
    )
    expect(sum(results.map((line) => line.debit - line.credit))).toBe(0)
  }
})

test('a deleted voucher is reversed and keeps its number; a closed year takes none', async () => {
  const { records, ask } = await open('koperasi')
  const voucher = { date: today(), amount: 75_000, categoryCode: '5025', paymentMethod: 'CASH', description: 'Servis' }
  const cash = net(records, '1010')
  const { id, voucherNumber } = (await ask('POST', 'expenses', voucher)).data
  expect(net(records, '1010')).toBe(cash - 75_000)
  await ask('DELETE', `expenses/${id}`)
  // The voucher is gone for a second deletion, so the 75,000 cannot be given back twice.
  expect((await ask('DELETE', `expenses/${id}`)).status).toBe(404)
  expect(net(records, '1010')).toBe(cash)
  expect((await ask('POST', 'expenses', voucher)).data.voucherNumber).not.toBe(voucherNumber)
  expect((await ask('POST', 'expenses', { ...voucher, date: `${lastYear()}-12-31` })).message).toMatch('sudah ditutup')
  // 2010 holds members' savings and is no expense category, so it is refused as invalid input.
  expect((await ask('POST', 'expenses', { ...voucher, categoryCode: '2010' })).status).toBe(422)
})

test("an account's running balance goes on from page to page, and ends at the trial balance's", async () => {
  const { records, ask } = await open('koperasi')
  const read = async (page: number) =>
    (await ask('GET', `reports/general-ledger?accountCode=1011&startDate=${lastYear()}-06-01&limit=7&page=${page}`))
      .data
  // The first page is needed before the last can be asked for, because it tells how many pages
  // there are.
  const first = await read(1)
  const [second, last] = [await read(2), await read(first.pagination.totalPages)]
  let balance = first.summary.opening
  // One balance runs through both pages without being reset, so page 2 has to start from where
  // page 1 ended and not from the opening figure.
  for (const row of [...first.items, ...second.items])
    expect(row.runningBalance).toBe((balance += row.debit - row.credit))
  // The opening figure covers everything up to the day before the start date, 31 May. Reading
  // `debit` relies on this account having a debit balance then.
  expect(first.summary.opening).toBe(
    trialBalance(records, { to: `${lastYear()}-05-31` }).rows.find(({ code }) => code === '1011')!.debit,
  )
  // The request has no end date, so the last row, the closing figure and the whole ledger have to
  // meet.
  expect([last.items.at(-1).runningBalance, last.summary.closing]).toEqual([net(records, '1011'), net(records, '1011')])
})

test('the chart refuses circles, and keeps what has been posted to', async () => {
  const { ask } = await open()
  const add = async (code: string, parentId: string) =>
    (await ask('POST', 'accounts', { code, name: code, type: 'EXPENSE', parentId })).data.id
  const parent = await add('5100', 'akun-5000')
  const child = await add('5101', parent)
  // 5101 already lies under 5100, so putting 5100 under 5101 would leave both without a way up to
  // the root.
  expect((await ask('PUT', `accounts/${parent}`, { name: 'Induk', parentId: child })).status).toBe(422)
  await ask('POST', 'expenses', {
    date: today(),
    amount: 5,
    categoryCode: '5101',
    paymentMethod: 'CASH',
    description: 'Uji',
  })
  // Renaming alone is not at issue: the new code is what conflicts, as entries refer to an account
  // by its code.
  expect((await ask('PUT', `accounts/${child}`, { name: 'Anak', code: '5102' })).status).toBe(409)
  // The parent was not posted to in this test, but it still has a child, so it has to stay as
  // well.
  for (const id of [child, parent, 'akun-5025']) expect((await ask('DELETE', `accounts/${id}`)).status).toBe(409)
})

test('a payroll month posts once, and cancelling takes all of it back', async () => {
  const { records, ask } = await open('koperasi')
  const [year, month] = today().split('-').map(Number)
  const read = async () => (await ask('GET', `payroll?month=${month}&year=${year}`)).data
  const stats = async () => (await ask('GET', 'dashboard/stats')).data
  const unpaid = async () => (await stats()).wajibCompliance.unpaidCount
  // These figures are the yardstick for the cancellation, so they must all be read before anything
  // is posted.
  const [before, bank, owing, { monthlyTrend }] = [await read(), net(records, '1011'), await unpaid(), await stats()]
  // The canteen keeper, whose instalment is overdue, draws no pay here.
  expect(before.rows).not.toContainEqual(expect.objectContaining({ name: 'Joko Widianto' }))
  const posting = { month, year, savingCodes: ['WAJIB'], includeLoans: true }
  await ask('POST', 'payroll/post', posting)
  expect((await ask('POST', 'payroll/post', posting)).status).toBe(409)
  // The list shows the same people and amounts after posting, although the dues and instalments on
  // it are now paid. Only the mark changes.
  expect(await read()).toEqual({ ...before, isPosted: true })
  expect(net(records, '1011')).toBeGreaterThan(bank)
  expect(await unpaid()).toBeLessThan(owing)
  expectBooksAgreeWithMembers(records)
  await ask('POST', 'payroll/cancel', { month, year })
  // Cancelling must bring back the list, the bank balance and the number of unpaid dues together,
  // not just the ledger.
  expect([await read(), net(records, '1011'), await unpaid()]).toEqual([before, bank, owing])
  expect((await stats()).monthlyTrend).toEqual(monthlyTrend)
  expectBooksAgreeWithMembers(records)
})

test('of two payroll months the earlier one is taken back alone', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-12T05:00:00Z') })
  onTestFinished(() => void vi.useRealTimers())
  const { trial, records, ask } = await open('koperasi')
  const bank = () => net(records, '1011')
  // Cuts the parts out of the ISO date, so '2026-05-12' gives year 2026 and month 5.
  const monthOf = (day: string) => ({ year: Number(day.slice(0, 4)), month: Number(day.slice(5, 7)) })
  const begun = bank()
  const posting = { savingCodes: ['WAJIB'], includeLoans: false }
  const earlier = monthOf(today())
  await ask('POST', 'payroll/post', { ...earlier, ...posting })
  const first = bank()

  vi.setSystemTime('2026-06-12T05:00:00Z')
  const later = monthOf(today())
  const { token } = (await trial.login('koperasi')).data // the first sign-in is over by then
  // `ask` still carries the token of the first sign-in, so requests after the jump go through this
  // one.
  const askLater = (method: string, path: string, body?: object) =>
    trial.send(token, method, `cooperative/${path}`, body)
  await askLater('POST', 'payroll/post', { ...later, ...posting })
  const second = bank() - first
  expect([first > begun, second > 0]).toEqual([true, true])
  await askLater('POST', 'payroll/cancel', earlier)
  // If the bank began at 100 and the months brought 40 and 50, it stood at 190; taking back the
  // first leaves 150, which is 100 and `second`.
  expect(bank()).toBe(begun + second)
  const isPosted = async ({ year, month }: typeof later) =>
    (await askLater('GET', `payroll?month=${month}&year=${year}`)).data.isPosted
  expect([await isPosted(earlier), await isPosted(later)]).toEqual([false, true])
  expectBooksAgreeWithMembers(records)
})

test('what the last month of a closed year still owes the books goes into the new year', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-28T05:00:00Z') })
  onTestFinished(() => void vi.useRealTimers())
  const { trial, records, ask: before } = await open()
  // Sent while the first session is still valid and before the year has ended; calculation and
  // approval follow in January.
  await before('POST', 'shu/periods/shu-2026/sync')
  vi.setSystemTime('2027-01-04T05:00:00Z')
  const { token } = (await trial.login('ketuakoperasi')).data // the first sign-in is over by then
  const ask = (path: string, body?: object) => trial.send(token, 'POST', `cooperative/${path}`, body)
  for (const step of ['calculate', 'approve']) await ask(`shu/periods/shu-2026/${step}`)
  // Read after approval, as the figure that December's late depreciation and payroll must not
  // change.
  const { netIncome } = incomeStatement(records, { to: '2026-12-31' }).summary
  const december = { month: 12, year: 2026 }
  // The year is closed, yet the month must still be accepted: the entries go into 2027, and the
  // result of 2026 stays as it was.
  expect((await ask('assets/depreciation', december)).status).toBe(200)
  expect((await ask('payroll/post', { ...december, savingCodes: ['WAJIB'], includeLoans: true })).status).toBe(200)
  expect(incomeStatement(records, { to: '2026-12-31' }).summary.netIncome).toBe(netIncome)
  expectBooksAgreeWithMembers(records)
  // Cancelling has the same difficulty as posting, since December can no longer be booked in its
  // own year.
  expect((await ask('payroll/cancel', december)).status).toBe(200)
  expectBooksAgreeWithMembers(records)
})

test('an asset is depreciated once a month, and written off at what is left', async () => {
  const { records, ask } = await open('koperasi')
  const [year, month] = today().split('-').map(Number)
  const asset = {
    name: 'Kulkas',
    category: 'OTHER',
    location: 'Toko',
    purchaseDate: today(),
    condition: 'GOOD',
    status: 'IN_USE',
  }
  // Wear is (1,300,000 - 100,000) / 12 = 100,000 a month, the amount expected after one run.
  const figures = { purchasePrice: 1_300_000, salvageValue: 100_000, usefulLifeMonths: 12, postToLedger: true }
  const held = net(records, '1510')
  const { id } = (await ask('POST', 'assets', { ...asset, ...figures })).data
  await ask('POST', 'assets/depreciation', { month, year })
  expect((await ask('POST', 'assets/depreciation', { month, year })).status).toBe(409)
  expect((await ask('GET', 'assets?search=kulkas')).data[0].accumulatedDepreciation).toBe(100_000)
  // Once a month of wear has been booked the asset cannot simply be deleted; writing it off is the
  // way out.
  expect((await ask('DELETE', `assets/${id}`)).status).toBe(409)
  const loss = net(records, '5090')
  await ask('PUT', `assets/${id}`, { ...asset, ...figures, status: 'WRITTEN_OFF' })
  // 1510 is back where it was before the purchase, and the loss is the cost less one month's wear:
  // 1,300,000 - 100,000 = 1,200,000.
  expect([net(records, '1510'), net(records, '5090')]).toEqual([held, loss + 1_200_000])
})

test('the surplus is divided to the rupiah and credited once; a running year cannot be closed', async () => {
  const { trial, records, ask } = await open()
  const path = `shu/periods/shu-${lastYear()}`
  const { totalRevenue, totalExpense, result } = (await ask('GET', path)).data
  // The shares are rounded amounts, yet they must add up to the surplus exactly, with no rupiah
  // left over or made up.
  expect(sum(Object.values(result.funds))).toBe(totalRevenue - totalExpense)
  const [own] = (await trial.ask('guru', 'GET', 'cooperative/shu/my-history')).data
  expect(own).toMatchObject({ memberId: 'anggota-guru', year: lastYear() })
  // Who joined while voluntary savings were closed has no such account.
  const unopened = 'anggota-anggota-sukarela'
  // The movements go to another member's account before the account is removed, so the total in
  // the books still matches the savings. Removing it first, or dropping them, would upset the
  // final check.
  for (const movement of movementsOf(records, unopened))
    records.put('cooperative/saving-transactions', { ...movement, savingId: 'anggota-guru-sukarela' })
  records.remove('cooperative/savings', unopened)
  // Read after the movements were added to this account, or the rise would seem larger than the
  // share.
  const saved = balanceOf(records, 'anggota-guru-sukarela')
  expect((await trial.ask('koperasi', 'POST', `cooperative/${path}/distribute`)).status).toBe(403)
  // Both accounts carry credit balances, so the sign is turned to make an increase positive.
  const shares = () => ['3020', '2010'].map((code) => -net(records, code))
  const [reserve, savings] = shares()
  await ask('POST', `${path}/distribute`)
  // The reserve takes its own portion, and voluntary savings take both portions meant for members:
  // the one for capital and the one for transactions.
  expect(shares()).toEqual([
    reserve! + result.funds.porsiCadangan,
    savings! + result.funds.porsiJasaModal + result.funds.porsiJasaTransaksi,
  ])
  expect((await ask('POST', `${path}/distribute`)).status).toBe(409)
  expect(own.total).toBeGreaterThan(0)
  expect(balanceOf(records, 'anggota-guru-sukarela')).toBe(saved + own.total)
  const shareOf = (id: string) => result.allocations.find(({ memberId }: { memberId: string }) => memberId === id).total
  // Distribution has to open the account again. As its earlier movements were moved away, the
  // balance is the share alone.
  expect(balanceOf(records, unopened)).toBe(shareOf('anggota-anggota'))
  expectBooksAgreeWithMembers(records)
  await ask('POST', `shu/periods/shu-${lastYear() + 1}/calculate`)
  expect((await ask('POST', `shu/periods/shu-${lastYear() + 1}/approve`)).message).toMatch('belum berakhir')
})

test('a migration can be repeated: balances are set, and a number stays with its name', async () => {
  const { records, ask } = await open('admin@sekolah2.test')
  await ask('POST', 'setup/initialize-coa')
  expect(chartOf(records)).toHaveLength(31)
  const opening = (amount: number, credited = amount) =>
    ask('POST', 'setup/opening-balance', {
      mode: 'MID_YEAR_CUTOFF',
      cutoffDate: today(),
      entries: [
        { accountCode: '1010', type: 'DEBIT', amount },
        { accountCode: '2020', type: 'CREDIT', amount: credited },
      ],
    })
  await opening(900_000)
  await opening(100_000)
  expect((await opening(5, 4)).message).toMatch('tidak seimbang')
  // The second opening replaces the first, so 100,000 stands and not 1,000,000. The unbalanced
  // third one, 5 against 4, has left no trace either.
  expect(net(records, '1010')).toBe(100_000)

  const line = { memberNo: 'MBR-0001', name: 'Yosef', savings: { pokok: 100_000 } }
  await ask('POST', 'setup/import-subledger', { members: [line] })
  // The imported 100,000 equals what the opening balance already holds in 2020, so no difference
  // is left for 3010 to absorb.
  expect(net(records, '3010')).toBe(0)
  const withLoan = { ...line, activeLoan: { remainingPrincipal: 600_000, remainingMonths: 6 } }
  await ask('POST', 'setup/import-subledger', { members: [withLoan] })
  // The second line uses Yosef's number under another name. It fails by itself, while the first
  // line is accepted again.
  const { data } = await ask('POST', 'setup/import-subledger', { members: [withLoan, { ...line, name: 'Maria' }] })
  expect(data).toMatchObject({
    successCount: 1,
    errors: [{ error: 'Baris 2 (Maria): Nomor MBR-0001 sudah dipakai oleh Yosef.' }],
  })
  // After three imports of the same savings and two of the same loan, both stand in the books
  // once.
  expect([net(records, '2020'), net(records, '1020')]).toEqual([-100_000, 600_000])
  await ask('POST', 'setup/reset-simulation-data', { purgeTransactions: true })
  // Purging the transactions alone spares a loan that came in with the opening balance.
  expect(net(records, '1020')).toBe(600_000)
  expectBooksAgreeWithMembers(records)
})

test('only the chairman resets and delegates, and only rights of his own', async () => {
  const { trial, records, ask } = await open()
  const choice = {
    targets: ['BENDAHARA_KOPERASI'],
    capabilities: ['cooperative.shu.approve', 'cooperative.loans.repay'],
  }
  const treasurer = async () => (await trial.login('koperasi')).data.user.capabilities
  const own = await treasurer()
  expect((await trial.ask('koperasi', 'PUT', 'cooperative/delegation', choice)).status).toBe(403)
  // The chairman does not hold this right himself, so he cannot hand it on.
  expect((await ask('PUT', 'delegation', { ...choice, capabilities: ['core.users.roles.update'] })).status).toBe(422)
  await ask('PUT', 'delegation', choice)
  // Of the two capabilities chosen, just the first is added to what the treasurer has. Signing in
  // anew each time reads the rights as they are now.
  expect(await treasurer()).toEqual([...own, 'cooperative.shu.approve'])
  // An empty list of targets withdraws the delegation.
  await ask('PUT', 'delegation', { ...choice, targets: [] })
  expect(await treasurer()).toEqual(own)

  const all = { purgeTransactions: true, purgeOpeningBalances: true }
  expect((await trial.ask('koperasi', 'POST', 'cooperative/setup/reset-simulation-data', all)).status).toBe(403)
  await ask('POST', 'setup/reset-simulation-data', all)
  // The goods are still on the shelves.
  expect(entriesOf(records)).toMatchObject([{ description: '[AJP] Stok awal toko' }])
  expectBooksAgreeWithMembers(records)
})

test("a member reads neither the books nor others' shares", async () => {
  const { ask } = await open('anggota')
  for (const path of [
    'accounts',
    'expenses',
    'reports/journals',
    'reports/laba-rugi',
    'payroll',
    'assets',
    `shu/periods/shu-${lastYear()}`,
  ]) {
    // The path stands beside the status so that a failure tells which one was open.
    expect([path, (await ask('GET', path)).status]).toEqual([path, 403])
  }
  // A member may see the list of periods, but without the figures of the business.
  expect((await ask('GET', 'shu/periods')).data[0]).not.toHaveProperty('totalRevenue')
})

/** The other school, moving its books here on 1 January. */
async function openMigrated() {
  const { trial, records, ask } = await open('admin@sekolah2.test')
  await ask('POST', 'setup/initialize-coa')
  const entries = [
    { accountCode: '1010', type: 'DEBIT', amount: 3_000_000 },
    { accountCode: '3010', type: 'CREDIT', amount: 3_000_000 },
  ]
  await ask('POST', 'setup/opening-balance', { mode: 'ANNUAL_TRANSITION', cutoffDate: '2026-01-01', entries })
  const members = ['Ani', 'Budi'].map((name, n) => ({
    memberNo: `A${n}`,
    name,
    savings: { pokok: 50_000, wajib: 250_000, sukarela: 500_000 },
  }))
  // Called without lines it sends the same file again, which lets a test repeat the migration
  // unchanged.
  const load = (lines: object[] = members) => ask('POST', 'setup/import-subledger', { members: lines })
  await load()
  // The id is looked up at each call because the import creates the accounts. An unknown number or
  // kind ends the test with a TypeError.
  const accountOf = (memberNo: string, type: string) => {
    const [member] = records.find('cooperative/members', { memberNo })
    return records.find('cooperative/savings', { memberId: member!.id, type })[0]!.id
  }
  return { trial, records, ask, load, accountOf }
}

/**
 * Call it before signing in, so that the session and the dates of the bookings share the same
 * clock.
 */
function at(moment: string) {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(moment) })
  onTestFinished(() => void vi.useRealTimers())
}

test('an opening file imported again keeps the deposits made since; a 0 empties, and no amount changes nothing', async () => {
  at('2026-01-12T03:00:00Z')
  const { records, ask, load, accountOf } = await openMigrated()
  const saved = (memberNo: string) => balanceOf(records, accountOf(memberNo, 'SUKARELA'))
  await ask('POST', `savings/${accountOf('A0', 'SUKARELA')}/transactions`, { type: 'DEPOSIT', amount: 100_000 })
  await load()
  // The import sets the opening part to 500,000 again and leaves the later deposit of 100,000 on
  // top of it.
  expect(saved('A0')).toBe(600_000)
  const zeros = { pokok: 0, wajib: 0, sukarela: 0 }
  await load([
    { memberNo: 'A0', name: 'Ani' },
    { memberNo: 'A1', name: 'Budi', savings: { ...zeros, sukarela: 70_000 } },
  ])
  expect([saved('A0'), saved('A1'), balanceOf(records, accountOf('A1', 'WAJIB'))]).toEqual([600_000, 70_000, 0])
  await load([{ memberNo: 'A0', name: 'Ani', savings: zeros }])
  // The zero takes away the opening 500,000; the deposit made since remains.
  expect(saved('A0')).toBe(100_000)

  // One line for each account, as other programmes write them.
  const twice = ['wajib', 'sukarela'].map((kind) => ({ memberNo: 'A2', name: 'Cici', savings: { [kind]: 90_000 } }))
  // Within one file the first line for a member counts and the second is refused, so just the
  // 90,000 of `wajib` is booked.
  expect((await load(twice)).data).toMatchObject({ successCount: 1, errors: [{ row: 2 }] })
  expect(balanceOf(records, accountOf('A2', 'WAJIB'))).toBe(90_000)
  expectBooksAgreeWithMembers(records)
})

test('an opening balance pays no due, and who pays ahead is not charged again', async () => {
  at('2026-01-20T03:00:00Z')
  const { trial, ask, accountOf } = await openMigrated()
  const charged = async (month: number) =>
    (await ask('GET', `payroll?month=${month}&year=2026`)).data.rows.map(({ name }: { name: string }) => name)
  // Both are charged for January although each brought 250,000 of compulsory savings along.
  expect(await charged(1)).toEqual(['Ani', 'Budi'])
  await ask('POST', `savings/${accountOf('A0', 'WAJIB')}/transactions`, { type: 'DEPOSIT', amount: 60_000 })
  // The deposit of 60,000 covers three dues of 20,000, January to March, so Ani is on the list
  // again from April.
  expect(await Promise.all([1, 2, 3, 4].map(charged))).toEqual([['Budi'], ['Budi'], ['Budi'], ['Ani', 'Budi']])

  // Who pays later what was missing is not charged for it, either.
  vi.setSystemTime('2026-05-04T03:00:00Z')
  const { token } = (await trial.login('admin@sekolah2.test')).data
  const pay = (memberNo: string, amount: number, description?: string) =>
    trial.send(token, 'POST', `cooperative/savings/${accountOf(memberNo, 'WAJIB')}/transactions`, {
      type: 'DEPOSIT',
      amount,
      description,
    })
  const stillCharged = async (month: number) =>
    (await trial.send(token, 'GET', `cooperative/payroll?month=${month}&year=2026`)).data.rows
  await pay('A0', 40_000)
  expect(await stillCharged(4)).toMatchObject([{ name: 'Budi' }])
  // The wording of an ordinary deposit must not make it an opening balance. 80,000 is four dues
  // and April stays owing, which fits May's due being met first and January to March after it.
  await pay('A1', 80_000, 'Saldo awal')
  expect(await Promise.all([1, 3].map(stillCharged))).toEqual([[], []])
  expect(await stillCharged(4)).toMatchObject([{ name: 'Budi' }])
})

test('a printed payroll list is remembered, and a posted one keeps its kinds', async () => {
  const { ask } = await open()
  const [year, month] = today().split('-').map(Number)
  // Made mandatory so that this kind can appear on the payroll list beside WAJIB.
  await ask('PUT', 'saving-categories/hari-raya', { isMandatory: true })
  const read = async () => (await ask('GET', `payroll?month=${month}&year=${year}`)).data
  const printed = (
    await ask('POST', 'payroll/print', { month, year, savingCodes: ['WAJIB', 'HARI_RAYA'], includeLoans: true })
  ).data
  expect((await read()).printed.rows).toEqual(printed)
  await ask('POST', 'payroll/post', { month, year, savingCodes: ['HARI_RAYA'], includeLoans: false })
  await ask('PUT', 'saving-categories/hari-raya', { isActive: false })
  const { rows, printed: kept } = await read()
  // Although the kind has been switched off since, the posted month still shows it, and shows no
  // WAJIB, which was not posted.
  expect(Object.keys(rows[0].savings)).toEqual(['HARI_RAYA'])
  // The printed list keeps both kinds, as it was printed, even though the posting took just one.
  expect(kept.rows).toEqual(printed)
})

test('an asset from the reserve is paid in cash; one of the opening balance goes on where that ended', async () => {
  at('2026-03-10T03:00:00Z')
  const { records, ask } = await openMigrated()
  const asset = {
    name: 'Kulkas',
    category: 'OTHER',
    location: 'Toko',
    condition: 'GOOD',
    status: 'IN_USE',
    purchasePrice: 600_000,
    usefulLifeMonths: 60,
  }
  const cash = net(records, '1010')
  await ask('POST', 'assets', {
    ...asset,
    purchaseDate: today(),
    postToLedger: true,
    fundingSource: 'RESERVE_CAPITAL',
  })
  // The reserve was empty, so its 600,000 is a debit balance. The money itself leaves the cash
  // box.
  expect([net(records, '1010'), net(records, '3020')]).toEqual([cash - 600_000, 600_000])

  const old = { ...asset, purchaseDate: '2022-01-05' }
  const { id, accumulatedDepreciation } = (await ask('POST', 'assets', old)).data
  // 600,000 over 60 months is 10,000 a month, and January 2022 to December 2025 makes 48 months:
  // 480,000. Counting stops at the opening balance, not at today's date in March.
  expect(accumulatedDepreciation).toBe(480_000)
  // The wear already assumed follows the corrected price: 60,000 / 60 × 48 = 48,000.
  expect((await ask('PUT', `assets/${id}`, { ...old, purchasePrice: 60_000 })).data.accumulatedDepreciation).toBe(
    48_000,
  )
  // This wear came with the opening balance and not from a monthly run, so the asset can still be
  // deleted, unlike one that has been depreciated here.
  expect((await ask('DELETE', `assets/${id}`)).status).toBe(200)

  // Land never wears out, and leaves the books all the same.
  const land = { ...old, salvageValue: asset.purchasePrice }
  const held = net(records, '1510')
  const { data } = await ask('POST', 'assets', land)
  await ask('PUT', `assets/${data.id}`, { ...land, status: 'WRITTEN_OFF' })
  // `held` was read before the land was registered. That the balance falls below it by the full
  // price shows that registering posted nothing, while writing off did.
  expect(net(records, '1510')).toBe(held - asset.purchasePrice)
})

test('money moved to an own bank account is no expense', async () => {
  const { ask } = await open('koperasi')
  await ask('POST', 'accounts', { code: '1100', name: 'Bank Daerah', type: 'ASSET', parentId: 'akun-1000' })
  const flow = async () => (await ask('GET', `reports/arus-kas?startDate=${today()}&endDate=${today()}`)).data
  // Read after the account has been opened, so the transfer is the one difference between the two
  // reports.
  const before = await flow()
  const transfer = { date: today(), amount: 7_000_000, fromAccountCode: '1010', toAccountCode: '1100' }
  expect((await ask('POST', 'transfers', transfer)).status).toBe(200)
  // The money stays within accounts that hold cash, so neither the flows nor the closing balance
  // may change.
  expect(await flow()).toEqual(before)
})

test('who leaves after the year has ended keeps the share, and can join again, with the dues to pay anew', async () => {
  const { trial, records, ask } = await open()
  const path = `shu/periods/shu-${lastYear()}`
  const [share] = (await trial.ask('walikelas', 'GET', 'cooperative/shu/my-history')).data
  const member = records.get('cooperative/members', 'anggota-walikelas')!
  // Pays twelve dues of 20,000 ahead. They must not count any more once the member has left and
  // joined again.
  await ask('POST', `savings/${member.id}-wajib/transactions`, { type: 'DEPOSIT', amount: 240_000 })
  // Mistyped before the year ended, and corrected since.
  records.put('cooperative/saving-transactions', {
    ...movementsOf(records, `${member.id}-wajib`)[0]!,
    id: 'salah',
    amount: 9_000_000,
    date: `${lastYear()}-12-30T03:00:00.000Z`,
    isCash: true,
  })
  // The correction is dated today, after the year's end, yet the 9,000,000 must not raise the
  // share for last year.
  expect((await ask('POST', 'savings/transactions/salah/reverse', { reason: 'Salah ketik' })).success).toBe(true)
  await ask('POST', `members/${member.id}/terminate`)
  const closed = records.get('cooperative/shu-period', `shu-${lastYear()}`)!
  // The period is set back to draft in the store so that it can be calculated again, now that the
  // member has left.
  records.put('cooperative/shu-period', { ...closed, status: 'DRAFT' })
  await ask('POST', `${path}/calculate`)
  expect((await ask('GET', path)).data.result.allocations).toContainEqual(
    expect.objectContaining({ memberId: member.id, total: share.total }),
  )
  const { data } = await ask('POST', 'members', { memberNo: 'KOP-9999', personType: 'guru', personId: member.guruId })
  // The same person gets the old member record back under the new number, so the history stays
  // attached to one id.
  expect(data).toMatchObject({ id: member.id, memberNo: 'KOP-9999' })
  expect(records.get('cooperative/members', member.id)!.status).toBe('ACTIVE')
  const [year, month] = today().split('-').map(Number)
  expect((await ask('GET', `payroll?month=${month}&year=${year}`)).data.rows).toContainEqual(
    expect.objectContaining({ memberNo: 'KOP-9999', savings: { WAJIB: 20_000 } }),
  )
})

test('what was booked stays when the month turns', async () => {
  at('2026-10-29T03:00:00Z')
  const { trial, records, ask } = await open('koperasi')
  const id = 'anggota-siswa-sukarela'
  await ask('POST', `savings/${id}/transactions`, { type: 'WITHDRAWAL', amount: balanceOf(records, id) - 1000 })
  vi.setSystemTime('2026-11-02T03:00:00Z')
  // The withdrawal left exactly 1000. Balances are read from the store, so no new sign-in is
  // needed after the jump.
  expect(balanceOf(trial.records, id)).toBe(1000)
  expectBooksAgreeWithMembers(records)
})

test('debts are paid in full and no further, and the estimate takes the fiscal year', async () => {
  const { records, ask } = await open()
  const path = `shu/periods/shu-${lastYear()}`
  // Distribution creates the debt for the social fund that is paid off below.
  await ask('POST', `${path}/distribute`)
  const { porsiSosial } = (await ask('GET', path)).data.result.funds
  const booking = { date: today(), paymentMethod: 'CASH', description: 'Santunan' }
  const pay = async (categoryCode: string, amount: number) =>
    (await ask('POST', 'expenses', { ...booking, categoryCode, amount })).status
  const debts = { 2920: porsiSosial, 2090: -net(records, '2090') }
  // The full amount is accepted, and a single rupiah more is refused because nothing is owed any
  // longer. The order matters: the extra 1 has to come second.
  for (const [code, owed] of Object.entries(debts))
    expect([await pay(code, owed), await pay(code, 1)]).toEqual([200, 409])

  const running = records.get('cooperative/shu-period', `shu-${lastYear() + 1}`)!
  const [startDate, endDate] = [`${lastYear()}-07-01`, `${lastYear() + 1}-06-30`]
  // The period is moved to July through June in the store, so that a fiscal year differs from the
  // calendar year.
  records.put('cooperative/shu-period', { ...running, startDate, endDate })
  const { estimatedShuYtd, monthlyTrend } = (await ask('GET', 'dashboard/stats')).data
  const { netIncome } = incomeStatement(records, { from: startDate, to: endDate }).summary
  // The estimate must cover the period's own dates, and the trend must start with its first month,
  // July.
  expect([estimatedShuYtd.totalEstimatedShu, monthlyTrend[0].name]).toEqual([netIncome, 'Jul'])
})
