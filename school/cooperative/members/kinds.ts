import type { CoopLoanInstallment, LoanStatus } from '../../../src/cooperative/loans/rules.ts'
import type { CoopMemberType } from '../../../src/cooperative/members/rules.ts'
import type { CoopSavingCategory, SavingTransactionType } from '../../../src/cooperative/savings/rules.ts'
import type { Optional, Stored } from '../../engine/rows.ts'

/** Name and numbers are copied: the money stays somebody's after a student's record has gone. */
type Member = Record<'id' | 'memberNo' | 'name' | 'createdAt', string> & {
  type: CoopMemberType
  status: 'ACTIVE' | 'PENDING' | 'INACTIVE'
} & Optional<Record<'identityNo' | 'email' | 'phone' | 'address' | 'siswaId' | 'guruId' | 'userId', string>>

type Movement = Record<'id' | 'savingId' | 'date' | 'description', string> & {
  type: SavingTransactionType
  amount: number
  /** Made at the counter, in cash, so that a teller can take it back. */
  isCash: boolean
}

export type Installment = CoopLoanInstallment & Record<'principal' | 'interest', number>

type Loan = Record<'id' | 'memberId' | 'createdAt', string> &
  Record<'amount' | 'totalAmount' | 'interestRate' | 'duration', number> & {
    status: LoanStatus
    /** By due date. */
    installments: Installment[]
  } & Optional<Record<'rejectionReason' | 'decidedAt', string>>

declare module '../../engine/kinds.ts' {
  interface Kinds {
    'cooperative/members': Member
    /** By the member's id. Whoever has no row here has the default PIN. */
    'cooperative/pins': { id: string; hash: string | null; misses: number; pausedUntil: number }
    'cooperative/saving-categories': Stored<CoopSavingCategory, 'code' | 'name', { accountCode: string }>
    /** An account keeps no balance: `balanceOf` adds up its movements. */
    'cooperative/savings': Record<'id' | 'memberId' | 'categoryId' | 'type' | 'accountNumber', string>
    'cooperative/saving-transactions': Movement
    'cooperative/loans': Loan
    /** The last receipt number of a day. */
    'cooperative/receipts': { id: string; last: number }
  }
}
