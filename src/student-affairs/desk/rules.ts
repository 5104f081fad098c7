/*
 * Turns violation records and analytics into the short lists and bar heights that the desk's cards
 * show. These are pure functions; the current day is passed in, so a result depends on the
 * arguments alone.
 */
import { MONTH_NAMES } from '@/core/dates'
import type { ViolationAnalytics, ViolationRecord } from '@/student-affairs/rules'
import { ranked, sumsByStudent } from '@/student-affairs/violations/rules'

/**
 * Zero sums are dropped before the cut, so a class without points can't take one of the four
 * places.
 */
export const classesOfConcern = (records: ViolationRecord[]) =>
  ranked(records, ({ Siswa }) => Siswa?.Kelas?.nama_kelas)
    .filter(({ points }) => points > 0)
    .slice(0, 4)
    .map(({ key: name, points }) => ({ name, points }))

export type CareEntry = { id?: string; name: string; class: string; points: number }

export const careList = (records: ViolationRecord[]): CareEntry[] =>
  sumsByStudent(records)
    .filter(({ points }) => points > 0)
    .slice(0, 10)
    .map(({ id, Siswa, points }) => ({
      id,
      name: Siswa?.nama_siswa ?? 'Siswa',
      class: Siswa?.Kelas?.nama_kelas ?? '-',
      points,
    }))

/**
 * A `bulan` such as "2026-07" gives index 6, and thus the seventh name. `nama_bulan` is undefined
 * when the number has no name in the list.
 */
export type TrendMonth = { nama_bulan?: string; total_kasus: number; total_poin: number }

/** The months of this calendar year. */
export const trendOf = ({ tren_bulanan = [] }: ViolationAnalytics, today: string): TrendMonth[] =>
  tren_bulanan
    .filter(({ bulan }) => bulan.startsWith(today.slice(0, 5)))
    .map(({ bulan, jumlah, poin }) => ({
      nama_bulan: MONTH_NAMES[Number(bulan.slice(5)) - 1],
      total_kasus: jumlah,
      total_poin: poin,
    }))

/** In percent. A month without reports keeps a stub. */
export const barHeight = (cases: number, maxCases: number) => Math.max(5, maxCases ? (cases / maxCases) * 100 : 0)
