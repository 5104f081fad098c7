import type { CashBankTab, PayrollDeductionRow } from '../../../src/cooperative/accounting/rules.ts'
import type { CoopAsset } from '../../../src/cooperative/assets/rules.ts'
import type { CoopSettings } from '../../../src/cooperative/settings/rules.ts'
import type { ShuConfig, ShuPeriodDetail } from '../../../src/cooperative/shu/rules.ts'
import type { Account } from '../chart.ts'
import type { Entry } from '../ledger.ts'

type Voucher = Record<'id' | 'voucherNumber' | 'date' | 'description' | 'debitCode' | 'creditCode', string> & {
  kind: CashBankTab
  amount: number
  /** Who was paid, or has paid. */
  party: string
  /** It stays, so that its number is never given again. */
  isDeleted: boolean
}

type Asset = Omit<CoopAsset, 'accumulatedDepreciation'> & {
  /** By month. Of an asset from the opening balance, the first ones were booked before the books were moved here. */
  depreciation: Record<string, number>
  openingMonths?: number
}

/** A posted month, `2026-12`, and what it takes to cancel it. */
type Payroll = {
  id: string
  reference: string
  date: string
  rows: PayrollDeductionRow[]
  movementIds: string[]
  installments: { loanId: string; id: string }[]
}

/** What the pay office was given for a month, before it was posted. */
type PayrollList = Pick<Payroll, 'id' | 'rows'> & { printedAt: string }

type Setup = {
  id: string
  mode: string | null
  cutoffDate: string | null
  completedAt: string | null
  hasOpeningBalance: boolean
  /** The loans that came with the members' sub-ledger. Null until one is imported. */
  importedLoans: string[] | null
}

type Delegation = {
  id: string
  targets: string[]
  capabilities: string[]
  /** By post: the rights that it has by delegation alone, and loses with it. */
  granted: Record<string, string[]>
}

declare module '../../engine/kinds.ts' {
  interface Kinds {
    'cooperative/account': Account
    'cooperative/journal': Entry
    /** The entries that close a year. They stand apart, because their seed is worked out from the whole journal's. */
    'cooperative/closing': Entry
    'cooperative/cash-voucher': Voucher
    'cooperative/asset': Asset
    'cooperative/payroll': Payroll
    'cooperative/payroll-list': PayrollList
    'cooperative/shu-period': ShuPeriodDetail
    // One record each.
    'cooperative/settings': CoopSettings & { id: string }
    'cooperative/shu-config': ShuConfig & { id: string }
    'cooperative/setup': Setup
    'cooperative/delegation': Delegation
  }
}
