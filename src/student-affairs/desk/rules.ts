import { MONTH_NAMES } from '@/core/dates'
import { groupBy } from '@/core/groups'
import type { ViolationAnalytics, ViolationRecord } from '@/student-affairs/rules'
import { ranked, sumsByStudent } from '@/student-affairs/violations/rules'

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

export type TrendMonth = { nama_bulan?: string; total_kasus: number; total_poin: number }

/** The months of this calendar year, as far as the school reports them. Where it does not, `records` are counted. */
export const trendOf = (
  { tren_bulanan }: ViolationAnalytics,
  records: ViolationRecord[],
  today: string,
): TrendMonth[] =>
  (tren_bulanan ?? monthsOf(records, today.slice(0, 7)))
    .filter(({ bulan }) => bulan.startsWith(today.slice(0, 5)))
    .map(({ bulan, jumlah, poin }) => ({
      nama_bulan: MONTH_NAMES[Number(bulan.slice(5)) - 1],
      total_kasus: jumlah,
      total_poin: poin,
    }))

/** From the month of the first record on: nothing is known of those before. */
function monthsOf(records: ViolationRecord[], until: string) {
  const months = groupBy(records, ({ tanggal }) => tanggal.slice(0, 7))
  const first = [...months.keys()].filter((bulan) => bulan.startsWith(until.slice(0, 5))).sort()[0] ?? 'none'
  return MONTH_NAMES.map((_, place) => `${until.slice(0, 5)}${String(place + 1).padStart(2, '0')}`)
    .filter((bulan) => bulan >= first && bulan <= until)
    .map((bulan) => {
      const ofMonth = months.get(bulan) ?? []
      return { bulan, jumlah: ofMonth.length, poin: ofMonth.reduce((sum, { poin }) => sum + poin, 0) }
    })
}

/** In percent. A month without reports keeps a stub. */
export const barHeight = (cases: number, maxCases: number) => Math.max(5, maxCases ? (cases / maxCases) * 100 : 0)
