/*
 * Turns the statistics and rankings of activities into what a screen can show: labels, ranked
 * lists, slices of a chart, and the strongest and weakest groups. The functions are pure and keep
 * no state. Sorting and reversing go through copies, so arrays passed in keep their order. Missing
 * lists and counts mostly become empty lists or zeros, while `undefined` tells the caller to show
 * nothing at all.
 */
import { MONTH_NAMES } from '@/core/dates'
import { mentions } from '@/core/search'

import type { KegiatanStats, TarunaRanking, TarunaRankingEntry } from './rules'

export type StatsPeriod = '1_tahun' | '1_semester' | '1_bulan'

export const LAST_30_DAYS = 'latest_30d'

export function monthLabel(month?: string) {
  // A month such as "2024-03" splits into "2024" and "03", and 3 - 1 picks index 2 of the names.
  // Without a month, `number` is undefined and the label for the last 30 active days is used.
  const [year, number] = month?.split('-') ?? []
  return number ? `${MONTH_NAMES[Number(number) - 1]} ${year}` : '30 Hari Aktif Terakhir'
}

export const periodLabel = (period: StatsPeriod, month?: string) =>
  ({
    '1_tahun': '1 Tahun Pelajaran Penuh',
    '1_semester': '1 Semester Aktif',
    '1_bulan': `1 Bulan (${monthLabel(month)})`,
  })[period]

export type RankingChoice = {
  scope: 'global' | 'jurusan' | 'kelas'
  /** The major or class of that scope, or "ALL". */
  group: string
  search: string
  withAllTies: boolean
}

export function rankingList(ranking: TarunaRanking = {}, { scope, group, search, withAllTies }: RankingChoice) {
  // Only the global scope knows a list with all ties, and it falls back to the plain top list when
  // that one is absent. For the other scopes "ALL" takes the best of each group, and any other
  // value is the key of one group.
  const list = {
    global: (withAllTies ? ranking.all_tied_global : undefined) ?? ranking.top_global,
    jurusan: group === 'ALL' ? ranking.best_per_jurusan : ranking.top_by_jurusan?.[group],
    kelas: group === 'ALL' ? ranking.best_per_kelas : ranking.top_by_kelas?.[group],
  }[scope]
  // Places are given before the search filters, so a cadet who is third in the list still shows
  // rank 3 when the search leaves only that row.
  return (list ?? [])
    .map((entry, place) => ({ ...entry, rank: entry.rank ?? place + 1 }))
    .filter((entry) => mentions(search, entry.nama_siswa, entry.nis, entry.nama_kelas, entry.nama_jurusan))
}

/** Where one cadet stands for a whole class or major: how many more share the place, and in which group. */
export function othersTied(entry: TarunaRankingEntry, { scope, group }: RankingChoice) {
  // The count includes the cadet, so a `tied_count` of 3 means 2 others. A tie without a count
  // gives 0, and then nothing is reported.
  const others = entry.is_tied ? (entry.tied_count ?? 1) - 1 : 0
  const id = { global: undefined, jurusan: entry.jurusan_id, kelas: entry.kelas_id }[scope]
  return others > 0 && group === 'ALL' && id ? { others, group: id } : undefined
}

/** `11H 1S` */
export const statusLetters = ({ hadir = 0, dispensasi, sakit, izin, alpa }: TarunaRankingEntry) =>
  [`${hadir}H`, dispensasi && `${dispensasi}D`, sakit && `${sakit}S`, izin && `${izin}I`, alpa && `${alpa}A`]
    .filter(Boolean)
    .join(' ')

export const RECENT_MEETINGS = 8

/**
 * The trend runs from old to new, so of 10 meetings the short view shows the 10th down to the 3rd.
 * The full view keeps the order it was given.
 */
export const shownMeetings = (trend: KegiatanStats['trend'], isAll: boolean) =>
  isAll ? trend : trend.slice(-RECENT_MEETINGS).toReversed()

const statuses = [
  ['HADIR', 'Hadir Tepat', 'text-[#10b981]'],
  ['SAKIT', 'Sakit', 'text-[#f59e0b]'],
  ['IZIN', 'Izin', 'text-[#3b82f6]'],
  ['ALPA', 'Alpa / Mangkir', 'text-[#f43f5e]'],
  ['DISPENSASI', 'Dispensasi', 'text-[#a855f7]'],
] as const

export const statusSlices = (counts: KegiatanStats['status_breakdown']) =>
  counts?.total
    ? statuses
        .map(([code, name, color]) => ({ name, color, value: counts[code] ?? 0 }))
        .filter(({ value }) => value > 0)
    : []

/** Nothing while nobody has attended. */
export function classHighlights(classes: KegiatanStats['by_kelas']) {
  const counted = classes.filter(({ total }) => total > 0)
  // Classes without any total would rank as 0 percent, so they count only when no class has a
  // total.
  const ranked = (counted.length ? counted : classes).toSorted((a, b) => b.persen - a.persen)
  if (!ranked.some(({ hadir }) => hadir > 0)) return undefined
  // With fewer than six classes the two lists overlap: of A, B, C, D the best are A, B, C and the
  // weakest D, C, B.
  return { best: ranked.slice(0, 3), weakest: ranked.slice(-3).toReversed() }
}

export function bestAndWorst<Row>(rows: Row[] = [], percent: (row: Row) => number | undefined) {
  // A row without a percentage ranks as 0. No rows give two undefined ends, and a single row is
  // both best and worst.
  const ranked = rows.toSorted((a, b) => (percent(b) ?? 0) - (percent(a) ?? 0))
  return [ranked[0], ranked.at(-1)] as const
}
