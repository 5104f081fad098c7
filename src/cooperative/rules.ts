/*
 * Formats money and dates for the cooperative's screens and papers, and passes on what the keys
 * module exports. Amounts may be numbers, texts or missing; unreadable ones count as 0, so the
 * formatters need no check beforehand. Dashboards and ledgers differ in where the minus stands,
 * and the compact form falls back to the full one below a million.
 */
import { formatTanggalJam, MONTH_NAMES } from '@/core/dates'
import { isDay } from '@/core/days'
import { getTimezoneLabel, toTenantDateTimeLocal } from '@/core/time'

export * from './keys'

type Amount = number | string | null | undefined

/**
 * The index equals the number, from 0 to 11. Zero is an empty text that terbilang filters out, so
 * 20 gives 'Dua Puluh' without a trailing gap.
 */
const small = ['', ...'Satu Dua Tiga Empat Lima Enam Tujuh Delapan Sembilan Sepuluh Sebelas'.split(' ')]

/**
 * Splits at the largest unit and recurses on both parts: 21511000 is 21 Juta plus 511000, which is
 * 511 Ribu plus an empty rest. Expects a whole number that is not negative. The ranges are tested
 * in ascending order, and each relies on the ones before it.
 */
function wordsOf(n: number): string[] {
  const times = (unit: number, name: string) => [...wordsOf(Math.floor(n / unit)), name, ...wordsOf(n % unit)]
  if (n < 12) return [small[n]!]
  if (n < 20) return [...wordsOf(n - 10), 'Belas']
  if (n < 100) return times(10, 'Puluh')
  // One hundred and one thousand have joined forms, so 110 is 'Seratus' plus 'Sepuluh', not 'Satu
  // Ratus'. These two ranges must be tested before the general ones that follow them.
  if (n < 200) return ['Seratus', ...wordsOf(n - 100)]
  if (n < 1000) return times(100, 'Ratus')
  if (n < 2000) return ['Seribu', ...wordsOf(n - 1000)]
  if (n < 1e6) return times(1000, 'Ribu')
  return n < 1e9 ? times(1e6, 'Juta') : [String(n)]
}

/** An amount in words, without sign, fraction or currency. Zero has none; from a thousand million it stays digits. */
export const terbilang = (amount: Amount) =>
  wordsOf(Math.floor(Math.abs(Number(amount) || 0)))
    .filter(Boolean)
    .join(' ')

type Moment = Date | string | number | null | undefined

/** `05 Maret 2024`, by the school's clock. */
export const formatCoopDocDate = (value: Moment) => formatCoopDocDateTime(value).replace(/ \d\d:\d\d$/, '')

/** `05 Maret 2024 14:07` */
export function formatCoopDocDateTime(value: Moment) {
  // Empty, zero and unreadable moments all give a dash, so the steps below work on a readable
  // date.
  if (!value || Number.isNaN(new Date(value).getTime())) return '-'
  // A plain day is taken as it stands, with midnight added; other moments are first moved to the
  // tenant's time zone, which may change their day.
  const local = typeof value === 'string' && isDay(value) ? `${value}T00:00` : toTenantDateTimeLocal(value)
  // Both branches above must yield the shape `2024-03-05T14:07`, whose hyphens and T separate the
  // four parts.
  const [year, month, day, time] = local.split(/[-T]/)
  return `${day} ${MONTH_NAMES[Number(month) - 1]} ${year} ${time}`
}

/** `05 Mar 2024, 14:07 WIB` */
export const formatCoopMoment = (value: Moment) => `${formatTanggalJam(value).replace('.', ':')} ${getTimezoneLabel()}`

/**
 * Texts go through parseFloat, which reads a leading number and ignores what follows it. NaN
 * becomes 0.
 */
const amountOf = (value: Amount) => (typeof value === 'string' ? Number.parseFloat(value) : Number(value)) || 0
const grouped = new Intl.NumberFormat('id-ID')
const brief = new Intl.NumberFormat('id-ID', { minimumFractionDigits: 1, maximumFractionDigits: 2 })
const signed = (amount: number, digits: string) => `${amount < 0 ? '-' : ''}Rp ${digits}`

/** On dashboards: `-Rp 1.250`, in whole rupiah. */
export function formatCoopFullRupiah(value: Amount) {
  const amount = amountOf(value)
  return signed(amount, grouped.format(Math.round(Math.abs(amount))))
}

/** `Rp 1,5 Jt`, `Rp 1,23 M` */
export function formatCoopCompactRupiah(value: Amount) {
  const amount = amountOf(value)
  const size = Math.abs(amount)
  // The limit is compared before rounding, so 999999.6 still takes the full format and shows `Rp
  // 1.000.000`. From a million on the amount is divided: 12345678 gives `Rp 12,35 Jt`.
  if (size < 1e6) return formatCoopFullRupiah(amount)
  return signed(amount, size < 1e9 ? `${brief.format(size / 1e6)} Jt` : `${brief.format(size / 1e9)} M`)
}

/** In ledgers and on paper: `Rp -1.250`, in whole rupiah. */
export const formatLedgerRupiah = (value: Amount) => `Rp ${grouped.format(Math.round(amountOf(value)) || 0)}`

/**
 * No rows give 0, so totals of an empty table stay numbers.
 */
export const sumBy = <Row>(rows: readonly Row[], amount: (row: Row) => number) =>
  rows.reduce((sum, row) => sum + amount(row), 0)
