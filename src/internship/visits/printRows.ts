// The rows of the printed visit sheets. The supervision sheet follows the school's cycle; the monitoring sheet its own formats.
import { MONTH_NAMES } from '@/core/dates'
import { addMonths, isDay, partsOf } from '@/core/days'
import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import type { Penempatan, PklVisit } from '@/internship/placements/rules'
import type { VisitCycle } from '@/internship/settings/rules'

type Placement = Pick<Penempatan, 'tanggal_mulai' | 'tanggal_selesai' | 'kunjungan_json'>
type Policy = Pick<VisitCycle, 'visitCycleMode' | 'visitCycleTarget'>

/**
 * `index` counts from 1. A row without `kunjungan` is an empty line of the sheet.
 */
export type MonitoringRow = { index: number; label: string; kunjungan?: PklVisit }

/**
 * An `undefined` entry keeps a step's place open, so that later visits do not move up.
 */
type Visits = (PklVisit | undefined)[]

/**
 * `length` alone decides how many rows there are: with 3 and one visit, rows 2 and 3 stay empty;
 * with 3 and four visits, the fourth is cut off. Callers that must keep every visit pass at least
 * the number of visits.
 */
const rowsOf = (length: number, visits: Visits, labelOf: (n: number) => string): MonitoringRow[] =>
  Array.from({ length }, (_, place) => ({ index: place + 1, label: labelOf(place + 1), kunjungan: visits[place] }))

/**
 * A visit without a stage is not special and counts as a step of the cycle.
 */
const isSpecial = (visit?: PklVisit) => visit?.tahap === 'INSIDENTAL'

const regular = (visits: PklVisit[]) => visits.filter((visit) => !isSpecial(visit))

/** The cycle's steps in their order: the pick-up at its own place, from 0, however many visits came before it. */
function stepsOf(visits: PklVisit[], pickUpPlace: number): Visits {
  const steps = regular(visits)
  // Only the first pick-up is moved to its place; a second one would stay among the others.
  const pickUp = steps.find(({ tahap }) => tahap === 'PENJEMPUTAN')
  if (!pickUp) return steps
  const others: Visits = steps.filter((visit) => visit !== pickUp)
  // With place 2, a log of delivery and pick-up becomes delivery, gap, pick-up. With delivery, two
  // monitorings and pick-up there is nothing to fill, and the pick-up goes in before the second
  // monitoring, which moves to index 3.
  while (others.length < pickUpPlace) others.push(undefined)
  return others.toSpliced(pickUpPlace, 0, pickUp)
}

/**
 * Both words are needed: the last label of four cycles has just "Penjemputan", that of the
 * monitoring sheet just "Penarikan".
 */
const isPickUpLabel = (label = '') => /Penjemputan|Penarikan/.test(label)

/** Nobody is said to be picked up who was only visited, and a special visit stands below the cycle, under its own name. */
const labelled = (rows: MonitoringRow[], visits: PklVisit[], furtherLabel: (n: number) => string): MonitoringRow[] => [
  ...rows.map((row) =>
    row.kunjungan?.tahap === 'MONITORING' && isPickUpLabel(row.label)
      ? { ...row, label: furtherLabel(row.index) }
      : row,
  ),
  ...visits
    .filter(isSpecial)
    .map((kunjungan, place) => ({ index: rows.length + place + 1, label: stageTitles.INSIDENTAL!, kunjungan })),
]

/**
 * The number of labels also fixes which row takes the pick-up, so adding or removing one moves it.
 */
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
function cycleLabel(mode: string, n: number) {
  const labels = cycleLabels[mode]
  // In `THREE_CYCLE`, 4 lies past the list and gives "Siklus 4: Supervisi Lanjutan"; a mode
  // without a list gives "Siklus Ke-4: Supervisi Terjadwal".
  return labels ? (labels[n - 1] ?? `Siklus ${n}: Supervisi Lanjutan`) : `Siklus Ke-${n}: Supervisi Terjadwal`
}

/**
 * Monitoring has no entry here, since its title depends on its place in the cycle.
 */
const stageTitles: Record<string, string> = {
  PENGANTARAN: 'Siklus I: Pengantaran & Penyerahan Siswa ke DU/DI',
  PENJEMPUTAN: 'Siklus Akhir: Penjemputan & Penarikan Resmi Siswa PKL',
  INSIDENTAL: 'Supervisi Khusus / Insidental',
}

/** What the minutes call a visit of this log. Special ones are no step of the cycle. */
export function cycleTitle(visits: PklVisit[], place: number, mode: string) {
  const { tahap } = visits[place]!
  // Counts the steps up to and including this visit. After a delivery and a special visit, a
  // monitoring at place 2 is step 2, not 3.
  const n = visits.slice(0, place + 1).filter((visit) => !isSpecial(visit)).length
  const label = cycleLabels[mode]?.[n - 1]?.replace('Penjemputan Siswa', 'Penjemputan')
  // The stage's own title comes first. A monitoring that is third of three cycles would get a
  // pick-up label, so it becomes "Siklus Ke-3"; a visit without a stage keeps the label.
  return stageTitles[tahap ?? ''] ?? (label && !(tahap && isPickUpLabel(label)) ? label : `Siklus Ke-${n}`)
}

/** The months from the start's to the end's, and whether the last one is complete. */
function spanOf({ tanggal_mulai, tanggal_selesai }: Placement) {
  const [first, last] = [dayOf(tanggal_mulai), dayOf(tanggal_selesai)]
  // Without two valid days there is no span, and both callers then count 3 months.
  if (!isDay(first) || !isDay(last)) return undefined
  const [start, end] = [partsOf(first), partsOf(last)]
  // `months` compares calendar months and ignores the days: 15 January to 14 April gives 3, with
  // `isComplete` false because 14 is less than 15.
  return { months: (end.year - start.year) * 12 + end.month - start.month, isComplete: end.day >= start.day }
}

const within = (months: number, most: number) => Math.min(most, Math.max(1, months))

export type SupervisionPattern = 'hubin_policy' | 'standard_3' | 'standard_4' | 'recorded_only' | 'monthly'

/** Visits beyond the last row are not printed. */
export function buildSupervisionRows(placement: Placement, pattern: SupervisionPattern, policy: Policy) {
  const visits = placement.kunjungan_json
  // Takes the log as it stands, special visits included in their order, and prints one empty row
  // when there are none.
  if (pattern === 'recorded_only') return rowsOf(Math.max(1, visits.length), visits, (n) => `Kunjungan Ke-${n}`)
  if (pattern === 'monthly') {
    const span = spanOf(placement)
    const label = (n: number) => `Monitoring Bulan Ke-${n}`
    // The months of start and end both count, so January to April is 3 + 1 = 4 rows, held between
    // 1 and 6. Special visits are left out of the months because `labelled` puts them below.
    return labelled(rowsOf(span ? within(span.months + 1, 6) : 3, regular(visits), label), visits, label)
  }
  const { visitCycleMode, visitCycleTarget } = {
    hubin_policy: policy,
    standard_3: { visitCycleMode: 'THREE_CYCLE', visitCycleTarget: 3 },
    standard_4: { visitCycleMode: 'FOUR_CYCLE', visitCycleTarget: 4 },
  }[pattern]
  const last = cycleLabels[visitCycleMode]?.length ?? visitCycleTarget
  // The pick-up goes to the last labelled row, or to the last printed one if the target is
  // smaller. Four cycles with a target of 6 give index 3; with a target of 3, index 2, so that it
  // is not cut off.
  const steps = stepsOf(visits, Math.min(last, visitCycleTarget) - 1)
  const rows = rowsOf(visitCycleTarget, steps, (n) => cycleLabel(visitCycleMode, n))
  return labelled(rows, visits, (n) => `Siklus ${n}: Supervisi Lanjutan`)
}

/**
 * Counts by the day of the start, unlike the monthly supervision sheet: from 15 January, an end on
 * 14 April gives 3 and on 15 April 3 + 1 = 4. The result lies between 1 and 12.
 */
export function countPlacementMonths(placement: Placement) {
  const span = spanOf(placement)
  return span ? within(span.months + Number(span.isComplete), 12) : 3
}

export type MonitoringPrintConfig = {
  pattern: 'standard_3' | 'single' | 'monthly' | 'recorded_only' | 'custom'
  /**
   * Read for the `custom` pattern alone.
   */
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
  // Without a start, the months are counted from today.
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
  const further = (n: number) => `Kunjungan Ke-${n}`
  // A minimum, not a limit: each branch below takes the larger of this and the number of entries
  // it has to show.
  const wanted = includeEmptyRows ? targets[pattern] : 1
  if (pattern === 'monthly') {
    const months = regular(visits)
    const rows = rowsOf(Math.max(months.length, wanted), months, (n) => monthLabel(placement, n))
    return labelled(rows, visits, further)
  }
  if (pattern !== 'standard_3') {
    // Special visits keep their place in the log here. With `single` and two visits, the second is
    // called "Kunjungan Ke-2".
    return rowsOf(Math.max(visits.length, wanted), visits, (n) => fixedLabels[pattern]?.[n - 1] ?? further(n))
  }
  // The place comes from the target and not from `wanted`, so the pick-up stays in the third row
  // even when empty rows are turned off; the gap before it is then printed too.
  const steps = stepsOf(visits, targets[pattern] - 1)
  const rows = rowsOf(Math.max(steps.length, wanted), steps, (n) => fixedLabels[pattern]?.[n - 1] ?? further(n))
  return labelled(rows, visits, further)
}
