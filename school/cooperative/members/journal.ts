// How savings and loans stand in the books. Postings and the journal's seed are made of the same entries.
import { disbursementOf } from '../../../src/cooperative/loans/rules.ts'
import type { Call } from '../../engine/action.ts'
import { clockIn } from '../../engine/clock.ts'
import type { Row, Seed } from '../../engine/store.ts'
import { ACCOUNTS } from '../chart.ts'
import { credit, debit, entry, post, type Line, type Reader } from '../ledger.ts'
import { dayAt } from './access.ts'
import type { Installment } from './kinds.ts'

type Loan = Row<'cooperative/loans'>
type Posting = { reference: string; at: string; description: string; lines: Line[] }

const nameOf = (records: Reader, memberId: string) => records.get('cooperative/members', memberId)?.name

/**
 * A DEPOSIT debits cash and credits the category's own account; any other type swaps the two. A
 * deposit of 20,000 thus puts 20,000 on each side.
 */
export function movementEntry(records: Reader, movement: Row<'cooperative/saving-transactions'>): Posting {
  const { id, type, amount, date, savingId } = movement
  // Deleting a category is refused while one of its accounts has movements, so a movement's
  // account and category can still be found here.
  const { memberId, categoryId } = records.get('cooperative/savings', savingId)!
  const { accountCode, name } = records.get('cooperative/saving-categories', categoryId)!
  const [debited, credited] = type === 'DEPOSIT' ? [ACCOUNTS.cash, accountCode] : [accountCode, ACCOUNTS.cash]
  return {
    reference: `SAV-${id}`,
    at: date,
    description: `${type} - ${name} ${nameOf(records, memberId)}`,
    lines: [debit(debited, amount), credit(credited, amount)],
  }
}

/**
 * The member owes the full amount but is handed only net, and the fee is income at once. The entry
 * balances as long as net and fee add up to amount. Needs a decided loan, as decidedAt dates the
 * entry.
 */
export function disbursementEntry(records: Reader, { id, amount, memberId, decidedAt }: Loan): Posting {
  const { fee, net } = disbursementOf(amount)
  return {
    reference: `LN-DISB-${id}`,
    at: decidedAt!,
    description: `DISBURSEMENT - ${nameOf(records, memberId)}`,
    lines: [debit(ACCOUNTS.loans, amount), credit(ACCOUNTS.cash, net), credit(ACCOUNTS.otherIncome, fee)],
  }
}

/**
 * Only the principal lowers what is owed; the interest becomes income now. The two have to add up
 * to the instalment's amount, and paidDate must be set before the call.
 */
export function repaymentEntry(records: Reader, loan: Loan, paid: Installment): Posting {
  // Instalments are kept by due date, so the position gives the number: the first is ke-1.
  const no = loan.installments.findIndex(({ id }) => id === paid.id) + 1
  return {
    reference: `LN-REP-${paid.id}`,
    at: paid.paidDate!,
    description: `REPAYMENT - ke-${no} ${nameOf(records, loan.memberId)}`,
    lines: [
      debit(ACCOUNTS.cash, paid.amount),
      credit(ACCOUNTS.loans, paid.principal),
      credit(ACCOUNTS.interest, paid.interest),
    ],
  }
}

/**
 * A live posting takes its day from the call, while seededEntries builds its entries directly on
 * Jakarta time.
 */
export const book = (call: Call, { reference, at, lines, description }: Posting) =>
  post(call, reference, dayAt(call, at), lines, description)

/** What the seeded savings and loans have left in the books. */
export const seededEntries: Seed<'cooperative/journal'> = (school) =>
  [
    ...school.find('cooperative/saving-transactions', { isCash: true }).map((one) => movementEntry(school, one)),
    ...school
      .find('cooperative/loans')
      .filter(({ status }) => status === 'APPROVED' || status === 'PAID')
      .flatMap((loan) => [
        disbursementEntry(school, loan),
        ...loan.installments.filter(({ paidDate }) => paidDate).map((paid) => repaymentEntry(school, loan, paid)),
      ]),
  ].map(({ reference, at, lines, description }) => entry(reference, clockIn('Asia/Jakarta', at), lines, description))
