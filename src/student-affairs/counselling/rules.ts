/*
 * Holds the counselling rules that need no server: labels, tones, history filters, the comparison
 * of audit changes and the points balance. It also re-exports the case and instrument rules.
 * `RiskEvent` is imported from this very module because `export *` passes names on without making
 * them usable here. Histories are sorted by comparing dates as text, and an event with no date
 * goes last.
 */
import type { RiskEvent } from './rules'

export * from './cases'
export * from './instruments'

/**
 * The choices keep the key order of the labels, and a key becomes `value`: PROSES gives `{ value:
 * 'PROSES', label: … }`.
 */
export const choicesOf = <Code extends string>(labels: Record<Code, string>) =>
  (Object.entries(labels) as [Code, string][]).map(([value, label]) => ({ value, label }))

export const SESSION_STATUS_LABELS = { PROSES: 'Pendampingan Berjalan (PROSES)', SELESAI: 'Selesai (Tuntas)' }

/**
 * `Object.hasOwn` keeps inherited names out: the code 'toString' gives 'neutral', not a function.
 */
const toneOf =
  <const Tone extends string>(tones: Record<string, Tone>) =>
  (code: string) =>
    Object.hasOwn(tones, code) ? tones[code]! : 'neutral'

export const getPrioritasColor = toneOf({ RENDAH: 'success', SEDANG: 'warning', TINGGI: 'danger' })
export const getVisibilityColor = toneOf({ SENSITIVE: 'danger', LIMITED: 'warning', PUBLIC: 'success' })
export const getStatusColor = toneOf({ TERBUKA: 'info', PROSES: 'warning', RUJUKAN: 'purple', SELESAI: 'success' })

/** The filters of a student's history, with the events that each lets through. */
export const historyFilters = {
  ALL: { label: 'Semua', types: undefined },
  VIOLATION: { label: 'Pelanggaran', types: ['VIOLATION'] },
  COUNSELING: { label: 'Konseling', types: ['COUNSELING'] },
  CASE: { label: 'Kasus', types: ['CASE_OPEN', 'CASE_CLOSE'] },
  SUMMONS_VISIT: { label: 'Panggilan & Visit', types: ['SUMMONS', 'HOMEVISIT'] },
  ACHIEVEMENT: { label: 'Prestasi', types: ['ACHIEVEMENT'] },
}
/**
 * ALL has undefined `types`, which `eventsOf` reads as letting every event through.
 */
export type HistoryFilter = keyof typeof historyFilters

/** The newest first. */
export const eventsOf = (events: RiskEvent[], filter: HistoryFilter) =>
  events
    .filter(({ type }) => historyFilters[filter].types?.includes(type) ?? true)
    .sort(({ date: a = '' }, { date: b = '' }) => Number(a < b) - Number(a > b))

/**
 * Left out of the list of changed fields only; `before` and `after` still carry them.
 */
const bookkeeping = ['tenant_id', 'created_at', 'updated_at', 'deleted_at', 'closed_at', 'deleted_by', 'closed_by']

type Fields = Record<string, unknown>

/** What one change did to a record: the fields that it touched, or else its plain text. */
export function compareChange(change: unknown): string | { before?: Fields; after?: Fields; fields: string[] } {
  const { oldValue, newValue } = (typeof change === 'object' && change ? change : {}) as Record<
    string,
    Fields | null | undefined
  >
  // With neither side present there is nothing to compare, so the change is shown as text.
  // `JSON.stringify` gives undefined for undefined, hence the empty string.
  if (oldValue == null && newValue == null) {
    return typeof change === 'string' ? change : (JSON.stringify(change, null, 2) ?? '')
  }
  const [before, after] = [oldValue ?? undefined, newValue ?? undefined]
  // From `{ status: 'PROSES', updated_at: 1 }` to `{ status: 'SELESAI', updated_at: 2 }` only
  // `status` is listed. If one side is absent, all its fields but the bookkeeping ones are.
  const fields = Object.keys({ ...before, ...after })
    .filter((field) => !bookkeeping.includes(field))
    .filter((field) => !before || !after || JSON.stringify(before[field]) !== JSON.stringify(after[field]))
  return { before, after, fields }
}

export function valueText(value: unknown) {
  // Only null, undefined and the empty string count as empty; 0 is shown as '0' and false as
  // 'Tidak'.
  if (value == null || value === '') return '-'
  if (typeof value === 'boolean') return value ? 'Ya' : 'Tidak'
  return typeof value === 'string' ? value : JSON.stringify(value)
}

/** Achievements offset violations. */
export function netPointsOf(student: { poin_pelanggaran?: number | null; poin_prestasi?: number | null }) {
  const [violations, achievements] = [student.poin_pelanggaran ?? 0, student.poin_prestasi ?? 0]
  const net = violations - achievements
  // Both limits are exclusive: 80 against 5 nets 75, still 'warning', and 76 would be 'error'. A
  // net below zero is 'success'.
  return { violations, achievements, net, variant: net > 75 ? 'error' : net > 30 ? 'warning' : 'success' } as const
}
