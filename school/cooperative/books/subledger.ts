// What members had saved and still owed when the books were moved here.
import { OPENING_MEMO } from '../../../src/cooperative/savings/rules.ts'
import { Refusal, text, type Answer, type Call, type CallWith } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import { momentOf } from '../../engine/clock.ts'
import type { Records, Row } from '../../engine/store.ts'
import { ACCOUNTS } from '../chart.ts'
import { balanceOf as ledgerBalance, credit, debit, booksOf, post, sumsOf } from '../ledger.ts'
import { planInstallments } from '../loans/schedule.ts'
import { activeMember, dayAt } from '../members/access.ts'
import { accountOf, balanceOf, categoryOf, OPENING, rupiah, type Member } from '../members/accounts.ts'
import { addMember } from '../members/enrolment.ts'
import { sum } from './common.ts'
import { profileOf } from './settings.ts'

/**
 * The default is not stored by reading it. The row comes into being with the first `changeSetup`,
 * under this same id.
 */
export const setupOf = (records: Records): Row<'cooperative/setup'> =>
  records.get('cooperative/setup', 'setup') ?? {
    id: 'setup',
    mode: null,
    cutoffDate: null,
    completedAt: null,
    hasOpeningBalance: false,
    importedLoans: null,
  }

export const changeSetup = (records: Records, change: Partial<Row<'cooperative/setup'>>) =>
  records.put('cooperative/setup', { ...setupOf(records), ...change })

/**
 * The savings and their amounts may be left out, which the import tells apart from a stated 0. A
 * loan, once given, needs both its principal and its months.
 */
export const importFields = {
  members: required(
    is.list(
      is.object({
        ...texts('type', 'memberNo', 'identityNo', 'name', 'phone', 'email', 'address'),
        savings: is.object({ pokok: is.number, wajib: is.number, sukarela: is.number }),
        activeLoan: is.object({ remainingPrincipal: required(is.number), remainingMonths: required(is.number) }),
      }),
    ),
  ),
}

/**
 * One member as uploaded, not a line of the ledger. It is derived from the checks above, so both
 * change together.
 */
type Line = CallWith<typeof importFields>['body']['members'][number]

/**
 * Savings and loan are taken out first, so that only personal data reaches `addMember`. A number
 * is sought among both the member numbers and the identity numbers.
 */
function memberOf(records: Records, { savings: _savings, activeLoan: _loan, ...person }: Line) {
  const [name, memberNo] = [text(person.name).trim(), text(person.memberNo).trim()]
  if (!name) throw new Refusal(422, 'Nama anggota wajib diisi.')
  const holders = [
    ...records.find('cooperative/members', { memberNo }),
    ...records.find('cooperative/members', { identityNo: memberNo }),
  ]
  // A number that nobody holds enrols a new member, as `GENERAL` whatever type the line names.
  if (!holders[0]) return addMember(records, { ...person, name, memberNo, type: 'GENERAL' })
  // Lines without a number are numbered by their place, which is another person's in the next file.
  const member = holders.find((holder) => holder.name.trim().toLowerCase() === name.toLowerCase())
  if (!member) throw new Refusal(409, `Nomor ${memberNo} sudah dipakai oleh ${holders[0].name}.`)
  return member
}

/**
 * The integer test also turns away NaN, infinity and fractions of a Rupiah.
 */
function checkAmount(amount: number) {
  if (!Number.isSafeInteger(amount) || amount < 0)
    throw new Refusal(422, 'Nominal harus berupa Rupiah utuh dan tidak negatif.')
}

/** Sets the balance through the account's opening movement. What has been paid in here is never taken away. */
function setBalance(records: Records, member: Member, code: string, balance: number, date: string) {
  checkAmount(balance)
  const account = accountOf(records, member.id, code)
  // Nothing to set on an account that does not exist is no error, so a line may leave out a kind
  // of savings that the member lacks.
  if (!account && !balance) return
  if (!account) throw new Refusal(409, `Jenis simpanan ${code} tidak aktif.`)
  // The id follows from the account, so a repeated import replaces the opening movement instead of
  // adding another.
  const id = OPENING + account.id
  records.remove('cooperative/saving-transactions', id)
  // Read only after the old opening is gone, so that it holds just the later movements. If 200 has
  // been withdrawn, it is -200: a new opening of 300 passes, one of 150 is refused. The refusal
  // counts on the caller's transaction to undo the removal.
  const since = balanceOf(records, account.id)
  if (since + balance < 0) throw new Refusal(409, `Dari ${code} sudah ditarik ${rupiah(-since)} sejak tanggal cut-off.`)
  if (!balance) return
  const opening = { id, savingId: account.id, amount: balance, date, description: OPENING_MEMO, isCash: false }
  records.put('cooperative/saving-transactions', { ...opening, type: 'DEPOSIT' })
}

function setLoan(records: Records, { id: memberId }: Member, running: Line['activeLoan'], day: string) {
  const imported = setupOf(records).importedLoans ?? []
  // Only a loan that an earlier import made can be replaced; the member's other loans are left
  // alone.
  const before = records.find('cooperative/loans', { memberId }).find(({ id }) => imported.includes(id))
  if (before?.installments.some(({ status }) => status === 'PAID'))
    throw new Refusal(409, 'Pinjaman hasil impor sudah mulai diangsur.')
  // Comes before the test for a new loan, so a line without one, or with a principal of 0, takes
  // the earlier imported loan away.
  if (before) records.remove('cooperative/loans', before.id)
  if (!running?.remainingPrincipal) return
  const { remainingPrincipal: amount, remainingMonths: duration } = running
  checkAmount(amount)
  if (!Number.isInteger(duration) || duration < 1 || duration > 120)
    throw new Refusal(422, 'Sisa tenor harus 1 sampai 120 bulan.')
  // What remains is entered as a new loan: the remaining principal is its full amount and the
  // remaining months its duration, at the default rate of the settings.
  const terms = { amount, duration, interestRate: Number(profileOf(records).cooperative_default_interest_rate) }
  // A replaced loan keeps its id, which is why `importedLoans` grows only when there was none
  // before.
  const [id, at] = [before?.id ?? crypto.randomUUID(), momentOf(day, '00:00')]
  records.put('cooperative/loans', {
    id,
    memberId,
    ...terms,
    ...planInstallments(terms, day),
    status: 'APPROVED',
    createdAt: at,
    decidedAt: at,
  })
  if (!before) changeSetup(records, { importedLoans: [...imported, id] })
}

/**
 * Makes the books agree with the members' accounts. What the opening balance has covered is not booked again; a
 * difference goes to the equity.
 */
export function reconcile(call: Call, date: string) {
  const { records } = call
  const unpaid = records
    .find('cooperative/loans', { status: 'APPROVED' })
    .flatMap(({ installments }) => installments.filter(({ status }) => status === 'UNPAID'))
  // What each account of the books should hold, as a credit.
  const held = new Map<string, number>([[ACCOUNTS.loans, -sum(unpaid.map(({ principal }) => principal))]])
  // Several savings accounts share one account of the books, so their balances are added up under
  // its code.
  for (const account of records.find('cooperative/savings')) {
    const { accountCode } = categoryOf(records, account)
    held.set(accountCode, (held.get(accountCode) ?? 0) + balanceOf(records, account.id))
  }
  const sums = sumsOf(booksOf(records))
  // Read as a credit on both sides, whatever the account's type. If the members' savings on 2020
  // come to 700 and the books show 500, the gap is 200.
  const gaps = [...held].map(
    ([code, amount]) => [code, amount - ledgerBalance({ type: 'LIABILITY' }, sums.get(code))] as const,
  )
  // The equity takes the opposite of all gaps together, so the entry balances: 200 credited to
  // 2020 means 200 debited to 3010. A negative gap becomes a debit because `entry` refuses
  // negative amounts.
  const lines = [...gaps, [ACCOUNTS.equity, -sum(gaps.map(([, gap]) => gap))] as const].map(([code, gap]) =>
    gap < 0 ? debit(code, -gap) : credit(code, gap),
  )
  // `post` drops lines of 0 and books nothing if none is left, so a run without differences leaves
  // no entry. The random part keeps a later run from meeting a reference already booked.
  post(call, `SAV-INIT-${crypto.randomUUID()}`, date, lines, 'Rekonsiliasi saldo awal simpanan dan pinjaman anggota')
}

export function importSubledger(call: CallWith<typeof importFields>): Answer {
  const { records, store, body } = call
  const { cutoffDate, importedLoans } = setupOf(records)
  const day = cutoffDate ?? dayAt(call)
  // Turns null into an empty list even if no line brings a loan, while ids from earlier imports
  // stay.
  changeSetup(records, { importedLoans: importedLoans ?? [] })
  const done = new Set<string>()
  const errors = body.members.flatMap((line, place) => {
    try {
      // Each line has its own transaction, so a refused one does not take the accepted ones with
      // it.
      store.transaction(() => {
        const member = memberOf(records, line)
        // An amount of 0 is a statement; without any, the line only registers somebody.
        if (!line.activeLoan && Object.values(line.savings ?? {}).every((amount) => amount === undefined)) return
        // A second line would take back the first.
        if (done.has(member.id)) throw new Refusal(409, 'Anggota ini sudah disebut di baris lain. Gabungkan barisnya.')
        activeMember(records, member.id)
        // Once a line states any amount or a loan, whatever savings it leaves out are set to 0,
        // which removes an opening imported before.
        for (const code of ['pokok', 'wajib', 'sukarela'] as const) {
          setBalance(
            records,
            member,
            code.toUpperCase(),
            line.savings?.[code] ?? 0,
            new Date(momentOf(day, '00:00')).toISOString(),
          )
        }
        setLoan(records, member, line.activeLoan, day)
        // Noted only at the end, so a refused line does not block a later, correct one for the
        // same member.
        done.add(member.id)
      })
      return []
    } catch (error) {
      // Only refusals become row errors. Anything else ends the import, before the books are
      // reconciled.
      if (!(error instanceof Refusal)) throw error
      return { row: place + 1, error: `Baris ${place + 1} (${line.name || line.memberNo}): ${error.message}` }
    }
  })
  // Runs once, after the last line, because it compares whole balances and not single members.
  reconcile(call, day)
  call.announce('cooperative_sync')
  return { data: { successCount: body.members.length - errors.length, failCount: errors.length, errors } }
}
