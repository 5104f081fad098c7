// The rows of the printed visit sheets. The supervision sheet follows the school's cycle; the monitoring sheet its own formats.
import { MONTH_NAMES } from '@/core/dates'
import { addMonths, isDay, partsOf } from '@/core/days'
import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import type { Penempatan, PklVisit } from '@/internship/placements/rules'
import type { VisitCycle } from '@/internship/settings/rules'

type Placement = Pick<Penempatan, 'tanggal_mulai' | 'tanggal_selesai' | 'kunjungan_json'>
type Policy = Pick<VisitCycle, 'visitCycleMode' | 'visitCycleTarget'>

export type MonitoringRow = { index: number; label: string; kunjungan?: PklVisit }

const rowsOf = (length: number, visits: PklVisit[], labelOf: (n: number) => string): MonitoringRow[] =>
  Array.from({ length }, (_, place) => ({ index: place + 1, label: labelOf(place + 1), kunjungan: visits[place] }))

const cycleLabels: Record<string, string[]> = {
  THREE_CYCLE: [
    'Siklus I: Monitoring Awal (Orientasi Siswa)',
    'Siklus II: Monitoring Tengah (Evaluasi & Kendala)',
    'Siklus III: Monitoring Akhir (Penjemputan & Penarikan)',
  ],
  FOUR_CYCLE: [
    'Siklus I: Monitoring Awal (Penyerahan & Orientasi DU/DI)',
    'Siklus II: Monitoring Tengah (Evaluasi Kinerja & Progres PKL)',
    'Siklus III: Monitoring Pra-Akhir (Verifikasi Jurnal & Laporan)',
    'Siklus IV: Monitoring Akhir (Evaluasi Akhir & Penjemputan Siswa)',
  ],
}

/** `n` counts from 1. */
export function cycleLabel(mode: string, n: number) {
  const labels = cycleLabels[mode]
  return labels ? (labels[n - 1] ?? `Siklus ${n}: Supervisi Lanjutan`) : `Siklus Ke-${n}: Supervisi Terjadwal`
}

const stageTitles: Record<string, string> = {
  PENGANTARAN: 'Siklus I: Pengantaran & Penyerahan Siswa ke DU/DI',
  PENJEMPUTAN: 'Siklus Akhir: Penjemputan & Penarikan Resmi Siswa PKL',
  INSIDENTAL: 'Supervisi Khusus / Insidental',
}

/** What the minutes call the n-th visit. */
export const cycleTitle = ({ tahap }: PklVisit, n: number, mode: string) =>
  stageTitles[tahap ?? ''] ??
  cycleLabels[mode]?.[n - 1]?.replace('Penjemputan Siswa', 'Penjemputan') ??
  `Siklus Ke-${n}`

/** The months from the start's to the end's, and whether the last one is complete. */
function spanOf({ tanggal_mulai, tanggal_selesai }: Placement) {
  const [first, last] = [dayOf(tanggal_mulai), dayOf(tanggal_selesai)]
  if (!isDay(first) || !isDay(last)) return undefined
  const [start, end] = [partsOf(first), partsOf(last)]
  return { months: (end.year - start.year) * 12 + end.month - start.month, isComplete: end.day >= start.day }
}

const within = (months: number, most: number) => Math.min(most, Math.max(1, months))

export type SupervisionPattern = 'hubin_policy' | 'standard_3' | 'standard_4' | 'recorded_only' | 'monthly'

/** Visits beyond the last row are not printed. */
export function buildSupervisionRows(placement: Placement, pattern: SupervisionPattern, policy: Policy) {
  const visits = placement.kunjungan_json
  if (pattern === 'recorded_only') return rowsOf(Math.max(1, visits.length), visits, (n) => `Kunjungan Ke-${n}`)
  if (pattern === 'monthly') {
    const span = spanOf(placement)
    return rowsOf(span ? within(span.months + 1, 6) : 3, visits, (n) => `Monitoring Bulan Ke-${n}`)
  }
  const { visitCycleMode, visitCycleTarget } = {
    hubin_policy: policy,
    standard_3: { visitCycleMode: 'THREE_CYCLE', visitCycleTarget: 3 },
    standard_4: { visitCycleMode: 'FOUR_CYCLE', visitCycleTarget: 4 },
  }[pattern]
  return rowsOf(visitCycleTarget, visits, (n) => cycleLabel(visitCycleMode, n))
}

export function countPlacementMonths(placement: Placement) {
  const span = spanOf(placement)
  return span ? within(span.months + Number(span.isComplete), 12) : 3
}

export type MonitoringPrintConfig = {
  pattern: 'standard_3' | 'single' | 'monthly' | 'recorded_only' | 'custom'
  customCount: number
  includeEmptyRows: boolean
}

const fixedLabels: Record<string, string[]> = {
  standard_3: [
    'Kunjungan 1 (Orientasi & Pengantaran)',
    'Kunjungan 2 (Monitoring Progres Lapangan)',
    'Kunjungan 3 (Evaluasi Akhir & Penarikan)',
  ],
  single: ['Kunjungan Monitoring & Evaluasi'],
}

function monthLabel({ tanggal_mulai }: Placement, n: number) {
  const start = dayOf(tanggal_mulai) || getTenantToday()
  if (!isDay(start)) return `Kunjungan Bulan Ke-${n}`
  const { month, year } = partsOf(addMonths(start, n - 1))
  return `Kunjungan Bulan Ke-${n} (${MONTH_NAMES[month]} ${year})`
}

const usualConfig: MonitoringPrintConfig = { pattern: 'standard_3', customCount: 3, includeEmptyRows: true }

/** No recorded visit is dropped. */
export function buildMonitoringRows(placement: Placement, { pattern, customCount, includeEmptyRows } = usualConfig) {
  const visits = placement.kunjungan_json
  const targets = {
    standard_3: 3,
    single: 1,
    monthly: countPlacementMonths(placement),
    recorded_only: 1,
    custom: customCount,
  }
  return rowsOf(Math.max(visits.length, includeEmptyRows ? targets[pattern] : 1), visits, (n) =>
    pattern === 'monthly' ? monthLabel(placement, n) : (fixedLabels[pattern]?.[n - 1] ?? `Kunjungan Ke-${n}`),
  )
}
