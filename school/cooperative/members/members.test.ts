/*
 * Sends requests to the cooperative's routes in a trial school and checks the answers and the
 * stored rows. open gives a test its own trial, with signed-in requests and shortcuts to seeded
 * loans and balances. Seeded ids are anggota- plus the login, and an account adds its kind, so
 * anggota-guru-wajib is an account of the login guru. The tests of the counter, of loans and of
 * corrections end by comparing savings and debts with the journal.
 */
import { expect, test } from 'vitest'

import { openTrial } from '../../engine/trial.ts'
import { sumsOf } from '../ledger.ts'
import { balanceOf } from './accounts.ts'
import { pinRefusal } from './pins.ts'

function open() {
  const trial = openTrial()
  const { records } = trial
  const tokens = new Map<string, string>()
  /** Also reads bare answers, and names an attempt. */
  async function ask(who: string, method: string, path: string, data?: object, attempt = '') {
    if (!tokens.has(who)) tokens.set(who, (await trial.login(who)).data.token)
    const headers = {
      Authorization: `Bearer ${tokens.get(who)}`,
      'Content-Type': 'application/json',
    }
    const response = await trial.school.app.request(`/api/cooperative/${path}${attempt && `?attempt=${attempt}`}`, {
      method,
      headers,
      ...(data && { body: JSON.stringify(data) }),
    })
    const body = await response.json()
    return { status: response.status, body, data: body.data, message: body.message }
  }
  const loanOf = (login: string, status: string) =>
    records.find('cooperative/loans', { memberId: `anggota-${login}`, status })[0]!
  /** What members own and owe is what the ledger says. */
  function expectBooksToAgree() {
    // These prefixes are the ones that journal.ts gives to savings and loans. Entries from
    // elsewhere would blur the comparison.
    const sums = sumsOf([records.find('cooperative/journal').filter(({ reference }) => /^(SAV|LN)-/.test(reference))])
    const credited = (...codes: string[]) =>
      codes.reduce((sum, code) => sum + sums.get(code)!.credit - sums.get(code)!.debit, 0)
    // Movements without cash are left out, just as the seed books only the cash ones.
    const saved = records
      .find('cooperative/saving-transactions', { isCash: true })
      .reduce((sum, { type, amount }) => sum + (type === 'DEPOSIT' ? amount : -amount), 0)
    // Interest is not counted: it reaches the books when an instalment is paid, while the loan
    // account holds principal alone.
    const owed = records
      .find('cooperative/loans', { status: 'APPROVED' })
      .flatMap(({ installments }) => installments)
      .reduce((sum, { status, principal }) => sum + (status === 'UNPAID' ? principal : 0), 0)
    // Savings stand as credit and money lent as debit, hence the minus before 1020.
    expect([credited('2010', '2020', '2030'), -credited('1020')]).toEqual([saved, owed])
  }
  return {
    ...trial,
    trialAsk: trial.ask,
    ask,
    loanOf,
    expectBooksToAgree,
    balance: (id: string) => balanceOf(records, `anggota-${id}`),
  }
}

const deposit = (account: string, amount: number) => ({ savingId: `anggota-${account}`, type: 'DEPOSIT', amount })

test('the counter posts savings and an instalment together, once, or not at all', async () => {
  const { ask, balance, loanOf, expectBooksToAgree } = open()
  const before = balance('guru-wajib')
  // The first two unpaid instalments. The second may not be paid before the first.
  const [next, later] = loanOf('guru', 'APPROVED').installments.filter(({ status }) => status === 'UNPAID')
  const request = (installmentId: string, savings = deposit('guru-wajib', 20_000)) => {
    return { memberId: 'anggota-guru', savingsTransactions: [savings], loanInstallments: [{ installmentId }] }
  }
  // In turn: an instalment out of order, another member's account, a negative amount, the account
  // guru-wisata, a withdrawal from guru-wajib, and a withdrawal of one rupiah more than the
  // balance.
  const refused = [
    request(later!.id),
    request(next!.id, deposit('siswa-wajib', 20_000)),
    request(next!.id, deposit('guru-wajib', -5)),
    request(next!.id, deposit('guru-wisata', 5000)),
    request(next!.id, { ...deposit('guru-wajib', 5000), type: 'WITHDRAWAL' }),
    request(next!.id, { ...deposit('guru-sukarela', balance('guru-sukarela') + 1), type: 'WITHDRAWAL' }),
  ]
  for (const body of refused) expect((await ask('koperasi', 'POST', 'teller', body)).body.success).toBe(false)
  // The first refused request held a valid deposit of 20,000, so an unchanged balance shows that
  // no half of a request was kept.
  expect(balance('guru-wajib')).toBe(before)

  const first = await ask('koperasi', 'POST', 'teller', request(next!.id), 'kunci')
  const again = await ask('koperasi', 'POST', 'teller', request(next!.id), 'kunci')
  // Number 0001 shows that the refused requests used up no receipt of the day.
  expect(first.data.receiptNumber).toMatch(/^KSR\/\d{8}\/0001$/)
  expect(again.body).toEqual(first.body)
  expect((await ask('koperasi', 'POST', 'teller', request(later!.id), 'kunci')).body).toEqual(first.body)
  // Repeating the request under the same key adds nothing: the balance is up by 20,000, not
  // 40,000.
  expect(balance('guru-wajib')).toBe(before + 20_000)
  expectBooksToAgree()
})

test('a loan goes from request to its last instalment, and only then can its borrower leave', async () => {
  const { ask, balance, expectBooksToAgree } = open()
  const { data: asked } = await ask('siswa', 'POST', 'loans', { amount: 1_000_000, duration: 3, interestRate: 0 })
  // The rate of 0 that was sent is replaced by 1. Over three months that makes 1,000,000 x 1% x 3
  // = 30,000 on top of the loan.
  expect(asked).toMatchObject({ status: 'PENDING', interestRate: 1, totalAmount: 1_030_000 })
  expect((await ask('siswa', 'POST', 'loans', { amount: 500_000, duration: 3 })).status).toBe(409)
  expect((await ask('koperasi', 'PUT', `loans/${asked.id}/status`, { status: 'APPROVED' })).status).toBe(403)
  const { data: loan } = await ask('admin', 'PUT', `loans/${asked.id}/status`, { status: 'APPROVED' })
  // 1,030,000 does not divide by 3: two instalments of 343,333 make 686,666, and the last one
  // takes the remaining 343,334.
  expect(loan.installments.map(({ amount }: { amount: number }) => amount)).toEqual([343_333, 343_333, 343_334])
  expect((await ask('admin', 'PUT', `loans/${asked.id}/status`, { status: 'APPROVED' })).status).toBe(409)
  expect((await ask('koperasi', 'POST', 'members/anggota-siswa/terminate')).message).toMatch(/belum lunas/)

  for (const { id } of loan.installments) await ask('koperasi', 'POST', `loans/installments/${id}/pay`)
  expect((await ask('siswa', 'GET', `loans/${loan.id}`)).data.status).toBe('PAID')
  expect((await ask('koperasi', 'POST', 'members/anggota-siswa/terminate')).data.payout).toBeGreaterThan(0)
  // The payout has to empty the accounts, so that no money stays with a former member.
  expect(['pokok', 'wajib', 'sukarela'].map((kind) => balance(`siswa-${kind}`))).toEqual([0, 0, 0])
  expectBooksToAgree()
})

test('a movement is corrected once, and never below zero', async () => {
  const { ask, balance, expectBooksToAgree } = open()
  const move = async (type: string, amount: number) =>
    (await ask('koperasi', 'POST', 'savings/anggota-siswa-hari-raya/transactions', { type, amount })).data.id
  const reverse = (id: string) =>
    ask('koperasi', 'POST', `savings/transactions/${id}/reverse`, { reason: 'Salah input' })
  const savedThisMonth = async () => (await ask('koperasi', 'GET', 'dashboard/stats')).data.monthlyTrend.at(-1).simpanan
  const saved = await savedThisMonth()
  const [paidIn, paidOut] = [await move('DEPOSIT', 50_000), await move('WITHDRAWAL', 10_000)]
  // 50,000 in and 10,000 out leave 40,000. Taking the deposit back would bring the account to
  // -10,000.
  expect((await reverse(paidIn)).message).toMatch(/Saldo tidak mencukupi/)
  const opposite = (await reverse(paidOut)).data.id
  // Neither a movement that was already reversed nor the reversal itself can be reversed.
  expect([(await reverse(paidOut)).status, (await reverse(opposite)).status]).toEqual([409, 409])
  // The account began empty and the withdrawal is undone, so 50,000 remains. The month's trend
  // must net the withdrawal and its reversal in the same way.
  expect([balance('siswa-hari-raya'), await savedThisMonth()]).toEqual([50_000, saved + 50_000])
  expectBooksToAgree()
})

test("a member's papers bear the name that the school's record has now", async () => {
  const { ask, records, trialAsk } = open()
  const { guruId } = records.get('cooperative/members', 'anggota-guru')!
  // The change goes to the school's record and not to the member row, which has its own copy of
  // the name. The answer below has to show the new name all the same.
  await trialAsk('admin', 'PUT', `academic/guru/${guruId}`, { nama_guru: 'Siti Rahmawati', nip: '199001012015042099' })
  expect((await ask('koperasi', 'GET', 'members/anggota-guru')).body).toMatchObject({
    name: 'Siti Rahmawati',
    identityNo: '199001012015042099',
  })
})

test("a member reads what is their own, and nothing of another's", async () => {
  const { ask, loanOf } = open()
  const status = async (path: string, who = 'anggota') => (await ask(who, 'GET', path)).status
  const own = ['members/anggota-anggota', 'savings/anggota-anggota-wajib', `loans/${loanOf('anggota', 'APPROVED').id}`]
  const others = ['members/anggota-guru', 'savings/anggota-guru-wajib', `loans/${loanOf('guru', 'PAID').id}`]
  // The path is compared along with the status so that a failure names it.
  for (const path of own) expect([path, await status(path)]).toEqual([path, 200])
  for (const path of [...others, 'members', 'members/defaults', 'savings', 'savings/transactions', 'toko/members']) {
    expect([path, await status(path)]).toEqual([path, 403])
  }
  // Filtering by another member is not refused; the list just comes back empty.
  expect((await ask('anggota', 'GET', 'loans?memberId=anggota-guru')).data).toEqual([])
  expect((await ask('koperasi', 'GET', 'loans?own=true')).data).toEqual([])
  expect((await ask('bpbk', 'GET', 'members/me')).data).toBeNull()
  expect(
    (await ask('anggota', 'POST', 'loans', { memberId: 'anggota-siswa', amount: 500_000, duration: 3 })).status,
  ).toBe(403)
})

test("a member from outside learns of the school's structure only who signs the cooperative's papers", async () => {
  const { data } = await openTrial().ask('anggota', 'GET', 'academic/struktur-organisasi/tree')
  // Codes ending in _KOPERASI are set aside, and of all others only KEPALA_SEKOLAH may be left.
  expect(Object.keys(data).filter((code) => !code.endsWith('_KOPERASI'))).toEqual(['KEPALA_SEKOLAH'])
})

test('an outsider gets accounts and a login; the PIN is never told, and guessing it pauses payments', async () => {
  const { ask, login, records } = open()
  const person = { memberNo: '12', name: 'Ida Kantin', email: 'ida@kantin.test', phone: '0812', isExternal: true }
  const { data } = await ask('koperasi', 'POST', 'members', { ...person, pin: '135790' })
  const { body: member } = await ask('koperasi', 'GET', `members/${data.id}`)
  expect(member.savings).toHaveLength(4)
  // The PIN may appear neither in the answer nor in the stored row, which has a field for its hash
  // alone.
  expect(JSON.stringify([member, records.find('cooperative/pins')])).not.toContain('135790')
  expect((await ask('koperasi', 'GET', 'toko/members?search=12')).body[0].id).toBe(data.id)
  expect((await login(person.email, 'harvests615')).data.user.role.name).toBe('ANGGOTA_KOPERASI_EXTERNAL')

  // Undefined means that the PIN was accepted. The five misses that follow each get the plain
  // message, and after them even this right PIN is refused.
  expect(pinRefusal(records, data.id, '135790')).toBeUndefined()
  for (let miss = 0; miss < 5; miss++)
    expect(pinRefusal(records, data.id, '907152')?.message).toBe('PIN transaksi salah.')
  expect(pinRefusal(records, data.id, '135790')?.message).toMatch(/dijeda/)
  // Misses are counted for each member separately: the PIN that failed above is the right one for
  // anggota-guru and still passes.
  expect(pinRefusal(records, 'anggota-guru', '907152')).toBeUndefined()
})

test("who has left before last year's profit is shared can fetch the share, but pays nothing in", async () => {
  const { ask, balance, records } = open()
  await ask('koperasi', 'POST', 'members/anggota-piket/terminate')
  const [year] = records.find('cooperative/shu-period', { status: 'APPROVED' })
  await ask('ketuakoperasi', 'POST', `shu/periods/${year!.id}/distribute`)
  // Read after the distribution, so that it includes the share that came in after the member had
  // left.
  const share = deposit('piket-sukarela', balance('piket-sukarela'))
  expect(share.amount).toBeGreaterThan(0)
  const serve = (move: object) =>
    ask('koperasi', 'POST', 'teller', { memberId: 'anggota-piket', savingsTransactions: [move] })
  // The same counter refuses the deposit and lets the withdrawal below through, which the balance
  // of 0 proves.
  expect((await serve(deposit('piket-pokok', 50_000))).message).toMatch(/bukan anggota aktif/)
  await serve({ ...share, type: 'WITHDRAWAL' })
  expect(balance('piket-sukarela')).toBe(0)
})
