/*
 * Defines the codes, texts and colours of assets, and the arithmetic on their value. The three
 * tables are the source: the code types are derived from their keys, and `optionsOf` turns them
 * into select options. Amounts that were never told travel as NaN through the calculations and
 * become a dash in `amountText`.
 */
import { formatLedgerRupiah } from '@/cooperative/rules'

/**
 * The order here is the order in the selects. `OTHER` has to remain, since the detail card falls
 * back on it.
 */
export const ASSET_CATEGORIES = {
  EQUIPMENT: { short: 'Peralatan Kasir', long: 'Peralatan Kasir / Elektronik' },
  DISPLAY_FURNITURE: { short: 'Rak / Etalase', long: 'Rak Gondola / Etalase' },
  COOLING_APPLIANCE: { short: 'Mesin Pendingin', long: 'Mesin Pendingin / Showcase' },
  BUILDING_FACILITY: { short: 'Bangunan / Kantin', long: 'Bangunan / Kantin' },
  VEHICLE: { short: 'Kendaraan', long: 'Kendaraan Operasional' },
  OTHER: { short: 'Lainnya', long: 'Lainnya' },
}

export const ASSET_CONDITIONS = {
  GOOD: { label: 'Baik', colour: 'green' },
  FAIR: { label: 'Cukup', colour: 'amber' },
  DAMAGED: { label: 'Rusak', colour: 'red' },
  DISPOSED: { label: 'Afkir', colour: 'neutral' },
} as const

export const ASSET_STATUSES = {
  IN_USE: { label: 'Digunakan', colour: 'green' },
  IN_REPAIR: { label: 'Diperbaiki', colour: 'amber' },
  IDLE: { label: 'Tidak Dipakai', colour: 'blue' },
  WRITTEN_OFF: { label: 'Dihapusbukukan', colour: 'neutral' },
} as const

export type CoopAssetCategory = keyof typeof ASSET_CATEGORIES
export type CoopAssetCondition = keyof typeof ASSET_CONDITIONS
export type CoopAssetStatus = keyof typeof ASSET_STATUSES
/**
 * Written by hand, so a new source must also be added to the form's own list.
 */
export type CoopAssetFundingSource = 'CASH' | 'RESERVE_CAPITAL'

export type CoopAsset = {
  id: string
  code: string
  name: string
  category: CoopAssetCategory
  location: string
  purchaseDate: string
  purchasePrice: number
  condition: CoopAssetCondition
  status: CoopAssetStatus
  usefulLifeMonths: number
  salvageValue: number
  serialNumber: string
  picName: string
  notes: string
  fundingSource: CoopAssetFundingSource
  postToLedger: boolean
  /**
   * NaN when the server leaves it out, which keeps an unknown amount distinct from 0.
   */
  accumulatedDepreciation: number
}

/** What a month's run would book, and what has been booked for that month already. */
export type DepreciationStatus = { dueCount: number; dueAmount: number; postedAmount: number }

/**
 * A code missing from the table is shown as it is.
 */
export const categoryLabel = (category: CoopAssetCategory) => ASSET_CATEGORIES[category]?.short ?? category

/**
 * A price of 6000000 less 1500000 depreciated leaves 4500000. A written-off asset is worth 0, even
 * if its depreciation is unknown.
 */
export const bookValue = (asset: CoopAsset) =>
  asset.status === 'WRITTEN_OFF' ? 0 : asset.purchasePrice - asset.accumulatedDepreciation

/** An amount that nobody has told is none. */
export const amountText = (amount: number) => (Number.isNaN(amount) ? '-' : formatLedgerRupiah(amount))

/**
 * `Object.keys` returns plain strings, hence the cast. For the statuses, `IN_REPAIR` becomes an
 * option with that value and the label `Diperbaiki`.
 */
export const optionsOf = <Code extends string, Entry>(table: Record<Code, Entry>, label: (entry: Entry) => string) =>
  (Object.keys(table) as Code[]).map((value) => ({ value, label: label(table[value]) }))
