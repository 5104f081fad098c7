// How savings and loans stand in the books. Postings and the journal's seed are made of the same entries.
import { disbursementOf } from '../../../src/cooperative/members/loans/rules.ts'
import type { Call } from '../../engine/action.ts'
import type { Records, Row } from '../../engine/store.ts'
import type { Installment } from './kinds.ts'

type Reader = Pick<Records, 'get' | 'find'>
type Loan = Row<'cooperative/loans'>
type Line = { accountCode: string; debit?: number; credit?: number }
type Entry = { reference: string; date: string; description: string; lines: Line[] }

const CASH = '1010'
const RECEIVABLES = '1020'
const INTEREST_INCOME = '4020'
const OTHER_INCOME = '4090'

const nameOf = (records: Reader, memberId: string) => records.get('cooperative/members', memberId)?.name

export function movementEntry(records: Reader, movement: Row<'cooperative/saving-transactions'>): Entry {
  const { id, type, amount, date, savingId } = movement
  const { memberId, categoryId } = records.get('cooperative/savings', savingId)!
  const { accountCode, name } = records.get('cooperative/saving-categories', categoryId)!
  const [debited, credited] = type === 'DEPOSIT' ? [CASH, accountCode] : [accountCode, CASH]
  return {
    reference: `SAV-${id}`,
    date,
    description: `${type} - ${name} ${nameOf(records, memberId)}`,
    lines: [
      { accountCode: debited, debit: amount },
      { accountCode: credited, credit: amount },
    ],
  }
}

export function disbursementEntry(records: Reader, { id, amount, memberId, decidedAt }: Loan): Entry {
  const { fee, net } = disbursementOf(amount)
  return {
    reference: `LN-DISB-${id}`,
    date: decidedAt!,
    description: `DISBURSEMENT - ${nameOf(records, memberId)}`,
    lines: [
      { accountCode: RECEIVABLES, debit: amount },
      { accountCode: CASH, credit: net },
      { accountCode: OTHER_INCOME, credit: fee },
    ],
  }
}

export function repaymentEntry(records: Reader, loan: Loan, paid: Installment): Entry {
  const no = loan.installments.findIndex(({ id }) => id === paid.id) + 1
  return {
    reference: `LN-REP-${paid.id}`,
    date: paid.paidDate!,
    description: `REPAYMENT - ke-${no} ${nameOf(records, loan.memberId)}`,
    lines: [
      { accountCode: CASH, debit: paid.amount },
      { accountCode: RECEIVABLES, credit: paid.principal },
      ...(paid.interest ? [{ accountCode: INTEREST_INCOME, credit: paid.interest }] : []),
    ],
  }
}

/** What the seeded savings and loans have left in the books. */
export const seededEntries = (school: Reader): Entry[] => [
  ...school.find('cooperative/saving-transactions', { isCash: true }).map((one) => movementEntry(school, one)),
  ...school
    .find('cooperative/loans')
    .filter(({ status }) => status === 'APPROVED' || status === 'PAID')
    .flatMap((loan) => [
      disbursementEntry(school, loan),
      ...loan.installments.filter(({ paidDate }) => paidDate).map((paid) => repaymentEntry(school, loan, paid)),
    ]),
]

export function book(call: Call, _entry: Entry) {
  call.announce('coop_accounting_update')
}
