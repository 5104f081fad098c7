/*
 * Collects through the payroll what members owe the cooperative for a month. The dues are worked
 * out from savings accounts and loans, shown or printed as rows, and posted as deposits, paid
 * instalments and a single ledger entry. The record of a posted month is the switch between the
 * states: while it exists, its stored rows are shown and a second posting is refused. It also
 * keeps the ids by which a cancellation undoes each part, after which the month is open again.
 */
import { payrollMonthName, type PayrollDeductionRow } from '../../../src/cooperative/accounting/rules.ts'
import { action, found, Refusal, type Answer, type Call, type CallWith, type Family } from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'
import { momentOf } from '../../engine/clock.ts'
import type { Records, Row } from '../../engine/store.ts'
import { activeStaff } from '../../teachers/active.ts'
import { ACCOUNTS } from '../chart.ts'
import { credit, debit, post, reverse } from '../ledger.ts'
import { noteInstallment } from '../loans/loans.ts'
import { dayAt } from '../members/access.ts'
import { accountsOf, balanceOf, categoryOf, isPaidFor, noteMovement, type Member } from '../members/accounts.ts'
import { bookingDayOf, bookkeepers, bookReaders, lastDayOf, monthFields, monthOf, sum } from './common.ts'

/**
 * Serves both as the kind of the records and as the path of the actions, so a change here moves
 * both.
 */
const kind = 'cooperative/payroll'
const list = 'cooperative/payroll-list'

/** `Desember 2026`, as members read it in their passbooks. */
const inWords = (month: string) => `${payrollMonthName(Number(month.slice(5)))} ${month.slice(0, 4)}`

/**
 * Whom the school pays: its staff, as long as they work here. Outsiders have a login of their own; of members that came
 * with the opening balance nobody knows more than their names, so the pay office is asked for them.
 */
function payeesOf(records: Records) {
  // The set is built once and the returned test is then applied to each member. A `guruId` decides
  // alone: someone who is no longer active staff is left out, whatever the member type says.
  const staff = new Set(activeStaff(records).map(({ id }) => id))
  return ({ type, guruId, userId }: Member) =>
    guruId ? staff.has(guruId) : type !== 'STUDENT' && !(type === 'GENERAL' && userId)
}

/** What each member still owes for a month: compulsory savings, and the next instalment. */
function duesIn(call: Call, month: string) {
  const { records } = call
  const drawsPay = payeesOf(records)
  // Months are compared as text, which works because they are padded: `2026-09` comes before
  // `2026-10`. Who joined in December owes nothing for November.
  const members = records
    .find('cooperative/members', { status: 'ACTIVE' })
    .filter((member) => drawsPay(member) && dayAt(call, member.createdAt).slice(0, 7) <= month)
  return members
    .sort((a, b) => a.name.localeCompare(b.name))
    .map((member) => {
      const savings = accountsOf(records, member.id).flatMap((account) => {
        const { isMandatory, isActive, defaultAmount, accountCode } = categoryOf(records, account)
        if (!isMandatory || isActive === false || !defaultAmount) return []
        return isPaidFor(call, account, month) ? [] : { account, accountCode, amount: defaultAmount }
      })
      const installments = records
        .find('cooperative/loans', { memberId: member.id, status: 'APPROVED' })
        .flatMap((loan) => {
          // Only the first unpaid instalment of a loan counts, even if several are overdue. With
          // two paid, `place` is 2 and the number shown is 3. If none is unpaid, `place` is -1,
          // `next` is undefined and the loan adds nothing.
          const place = loan.installments.findIndex(({ status }) => status === 'UNPAID')
          const next = loan.installments[place]
          return next && next.dueDate.slice(0, 7) <= month ? { ...next, loanId: loan.id, no: place + 1 } : []
        })
      return { member, savings, installments }
    })
}

type Dues = ReturnType<typeof duesIn>

/**
 * Members who owe nothing get no row. With several loans, the amounts are summed but the number is
 * that of the first: instalments 3 and 7 with principals of 100000 and 50000 show number 3 and
 * `pokok` 150000.
 */
const rowsOf = (dues: Dues): PayrollDeductionRow[] =>
  dues
    .filter(({ savings, installments }) => savings.length || installments.length)
    .map(({ member: { memberNo, name, type }, savings, installments }) => ({
      memberNo,
      name,
      memberType: type,
      savings: Object.fromEntries(savings.map(({ account, amount }) => [account.type, amount])),
      loan: {
        installmentNo: installments[0]?.no ?? null,
        pokok: sum(installments.map(({ principal }) => principal)),
        jasa: sum(installments.map(({ interest }) => interest)),
      },
    }))

function read(call: Call): Answer {
  const month = monthOf(call.query)
  // A posted month shows its stored rows, since dues worked out anew would lack what the posting
  // itself has settled.
  const posted = call.records.get(kind, month)
  const rows = posted?.rows ?? rowsOf(duesIn(call, month))
  const { rows: given, printedAt } = call.records.get(list, month) ?? {}
  return { data: { rows, isPosted: !!posted, printed: given ? { rows: given, at: printedAt } : null } }
}

const chosenFields = { ...monthFields, savingCodes: required(is.list(is.text)), includeLoans: is.flag }

/** Of a month's dues, the kinds that are ticked. */
const chosenDues = (call: CallWith<typeof chosenFields>, month: string) =>
  duesIn(call, month).map(({ member, savings, installments }) => ({
    member,
    savings: savings.filter(({ account }) => call.body.savingCodes.includes(account.type)),
    installments: call.body.includeLoans ? installments : [],
  }))

/** The list for the pay office. It deducts what stands there, whatever members pay at the counter meanwhile. */
function print(call: CallWith<typeof chosenFields>): Answer {
  const month = monthOf(call.body)
  const posted = call.records.get(kind, month)
  const rows = posted?.rows ?? rowsOf(chosenDues(call, month))
  // Printing again before the posting replaces the list and its time. Afterwards the list is left
  // as it was, and the posted rows are returned.
  if (!posted) call.records.put(list, { id: month, printedAt: new Date().toISOString(), rows })
  return { data: rows }
}

/** One entry for the month: the payroll office pays the sum into the bank. */
function postMonth(call: CallWith<typeof chosenFields>): Answer {
  const { records, body } = call
  const month = monthOf(body)
  // Refuses a month that has not begun, before anything is written.
  const date = bookingDayOf(call, month)
  if (records.get(kind, month)) throw new Refusal(409, 'Potongan gaji bulan ini sudah diposting.')
  const dues = chosenDues(call, month)
  const [savings, installments] = [dues.flatMap((due) => due.savings), dues.flatMap((due) => due.installments)]
  if (!savings.length && !installments.length) throw new Refusal(409, 'Tidak ada potongan yang dapat diposting.')

  const description = `Potongan gaji ${inWords(month)}`
  // Members have paid that month's due, whenever it is booked.
  const when = dayAt(call).startsWith(month)
    ? {}
    : { date: new Date(momentOf(lastDayOf(month), '12:00')).toISOString() }
  // For a past month, movements and instalments carry noon of its last day: November posted in
  // December gets 30 November. The ledger entry goes by `date` instead, which is today if that
  // year has been closed.
  const movements = savings.map(({ account, amount }) =>
    noteMovement(records, account, { type: 'DEPOSIT', amount, description, ...when }),
  )
  for (const { id } of installments) noteInstallment(records, id, when.date)
  // One line for each account code, however many members or categories share it: savings of 50000
  // and 25000 under the same code become one credit of 75000.
  const credits = [
    ...[...new Set(savings.map(({ accountCode }) => accountCode))].map((code) =>
      credit(code, sum(savings.filter(({ accountCode }) => accountCode === code).map(({ amount }) => amount))),
    ),
    credit(ACCOUNTS.loans, sum(installments.map(({ principal }) => principal))),
    credit(ACCOUNTS.interest, sum(installments.map(({ interest }) => interest))),
  ]
  const reference = `SAV-${crypto.randomUUID()}`
  // The debit is the sum of the credits, so the entry balances by construction: 75000 savings,
  // 100000 principal and 5000 interest put 180000 into the bank.
  post(call, reference, date, [debit(ACCOUNTS.bank, sum(credits.map((line) => line.credit))), ...credits], description)
  // The rows come from `dues` as read before the writes above; reading them again here would miss
  // what has just been paid.
  records.put(kind, {
    id: month,
    reference,
    date,
    rows: rowsOf(dues),
    movementIds: movements.map(({ id }) => id),
    installments: installments.map(({ loanId, id }) => ({ loanId, id })),
  })
  return { data: null }
}

const hasMovedOn = (what: string) =>
  new Refusal(409, `${what} sudah berubah sejak posting ini, sehingga posting tidak dapat dibatalkan.`)

/**
 * Only the latest paid instalment can be reopened; otherwise an unpaid one would stand before paid
 * ones. The loan goes back to `APPROVED`, the only status in which `duesIn` looks for instalments.
 */
function reopen(records: Records, { loanId, id }: Row<typeof kind>['installments'][number]) {
  const loan = found(records.get('cooperative/loans', loanId))
  const member = found(records.get('cooperative/members', loan.memberId))
  if (loan.installments.findLast(({ status }) => status === 'PAID')?.id !== id || member.status !== 'ACTIVE') {
    throw hasMovedOn(`Pinjaman ${member.name}`)
  }
  const installments = loan.installments.map((one) =>
    one.id === id ? ({ ...one, status: 'UNPAID', paidDate: null } as const) : one,
  )
  records.put('cooperative/loans', { ...loan, status: 'APPROVED', installments })
}

function cancelMonth(call: CallWith<typeof monthFields>): Answer {
  const { records } = call
  const posted = records.get(kind, monthOf(call.body))
  if (!posted) throw new Refusal(409, 'Potongan gaji bulan ini belum diposting.')
  for (const id of posted.movementIds) {
    const movement = found(records.get('cooperative/saving-transactions', id))
    const { amount, description, date } = movement
    const account = found(records.get('cooperative/savings', movement.savingId))
    // The deposit must still be there in full: a balance of 40000 cannot give back 50000.
    if (balanceOf(records, account.id) < amount)
      throw hasMovedOn(`Simpanan ${found(records.get('cooperative/members', account.memberId)).name}`)
    noteMovement(records, account, {
      type: 'WITHDRAWAL',
      amount,
      date,
      description: `[KOREKSI/REVERSAL] ${description}`,
    })
    // The deposit stays in the passbook, marked as cancelled, and the withdrawal of the same
    // amount and date offsets it.
    records.put('cooperative/saving-transactions', { ...movement, description: `${description} [DIBATALKAN]` })
  }
  for (const installment of posted.installments) reopen(records, installment)
  reverse(call, posted.reference, `Pembatalan potongan gaji ${inWords(posted.id)}`, posted.date)
  // Without this record the month shows its current dues again and can be posted anew. The printed
  // list is kept.
  records.remove(kind, posted.id)
  return { data: null }
}

export const payroll: Family = {
  actions: [
    { method: 'get', path: kind, who: bookReaders, run: read },
    action({ method: 'post', path: `${kind}/print`, who: bookkeepers, body: chosenFields, run: print }),
    action({ method: 'post', path: `${kind}/post`, who: bookkeepers, body: chosenFields, run: postMonth }),
    action({ method: 'post', path: `${kind}/cancel`, who: bookkeepers, body: monthFields, run: cancelMonth }),
  ],
}
