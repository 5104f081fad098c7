import { getTenantToday } from '@/core/time'

import type { AccountType } from './accounts'

export * from './accounts'
export * from './payroll'
export * from './references'

export type CashBankTab = 'EXPENSE' | 'DEPOSIT' | 'TRANSFER'

/** The cash box, 1010, or the bank account, 1011. */
type CashChannel = 'CASH' | 'BANK_TRANSFER'

type Booking = { date: string; amount: number; description: string }

/** What each kind of voucher is made of. The server adds its id and number. */
export type VoucherValues = {
  EXPENSE: Booking & { categoryCode: string; categoryName: string; paymentMethod: CashChannel; payee?: string }
  DEPOSIT: Booking & { accountCode: string; accountName: string; receivedVia: CashChannel; payer?: string }
  TRANSFER: Booking & { fromAccountCode: string; toAccountCode: string }
}

type Numbered = { id: string; voucherNumber: string }
export type ExpenseVoucher = Numbered & VoucherValues['EXPENSE']
export type DepositVoucher = Numbered & VoucherValues['DEPOSIT']
export type TransferVoucher = Numbered & VoucherValues['TRANSFER']
export type CashVoucher = ExpenseVoucher | DepositVoucher | TransferVoucher

/** The tab that a link's word asks for. */
export function cashBankTabOf(word: string): CashBankTab {
  if (['deposit', 'bkm', 'masuk'].includes(word)) return 'DEPOSIT'
  return ['transfer', 'mutasi', 'pindah'].includes(word) ? 'TRANSFER' : 'EXPENSE'
}

/** Days of the school; both belong to it. An empty one leaves that end open. */
export type ReportPeriod = { from: string; to: string }

/** What the books open with. */
export function yearToDate(): ReportPeriod {
  const today = getTenantToday()
  return { from: `${today.slice(0, 4)}-01-01`, to: today }
}

type Sides = { debit: number; credit: number }
type Dated = { id: string; date: string; reference: string; description: string }

export type JournalEntry = Dated & { lines: (Sides & { accountCode: string; accountName: string })[] }

export type LedgerEntry = Dated & Sides & { runningBalance: number }

/** Of the whole period, whichever page is shown. */
export type LedgerSummary = Sides & { opening: number; closing: number }

export type TrialBalance = { rows: (Sides & { code: string; name: string; type: AccountType })[]; summary: Sides }

export type StatementSection = { title: string; rows: { code: string; name: string; amount: number }[]; total: number }

type Statement<Figure extends string> = { sections: StatementSection[]; summary: Record<Figure, number> }

export type IncomeStatement = Statement<'totalRevenue' | 'totalExpense' | 'netIncome'>
export type BalanceSheet = Statement<'totalAssets' | 'totalLiabilitiesAndEquity'>
export type CashFlowStatement = Statement<'openingCash' | 'netChange' | 'closingCash'>
