import type { CoopSettings } from '../../../src/cooperative/governance/rules.ts'
import type { ShuPeriodDetail } from '../../../src/cooperative/governance/shu/rules.ts'
import type { Account } from '../chart.ts'
import type { Entry } from '../ledger.ts'

declare module '../../engine/kinds.ts' {
  interface Kinds {
    'cooperative/account': Account
    'cooperative/journal': Entry
    /** The entries that close a year. They stand apart, because their seed is worked out from the whole journal's. */
    'cooperative/closing': Entry
    /** One record, `profile`. */
    'cooperative/settings': CoopSettings & { id: string }
    'cooperative/shu-period': ShuPeriodDetail
  }
}
