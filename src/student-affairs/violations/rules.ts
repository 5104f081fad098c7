import { MONTH_NAMES } from '@/core/dates'
import { groupsOf } from '@/core/groups'
import type {
  StudentBrief,
  ViolationAnalytics,
  ViolationRecord,
  ViolationStatus,
} from '@/student-affairs/discipline/rules'

export const violationStates = {
  BARU: { label: 'Baru', tone: 'info' },
  PERLU_PEMBINAAN: { label: 'Perlu Pembinaan', tone: 'warning' },
  DITINDAK: { label: 'Ditindak', tone: 'purple' },
  SELESAI: { label: 'Selesai', tone: 'success' },
} as const satisfies Record<ViolationStatus, { label: string; tone: string }>

export const pointsOf = ({ poin }: { poin?: unknown }) => Number(poin) || 0
export const pointsTone = (points: number) => (points >= 50 ? 'danger' : 'warning')

/** The groups with their points, the highest first. Equal ones stay in the order in which they first occur. */
function ranked(records: ViolationRecord[], keyOf: (record: ViolationRecord) => string | undefined) {
  return groupsOf(records, (record) => keyOf(record) ?? '')
    .filter(([key]) => key)
    .map(([key, rows]) => ({ key, rows, points: rows.reduce((sum, row) => sum + pointsOf(row), 0) }))
    .sort((a, b) => b.points - a.points)
}

export type StudentSum = {
  id: string
  Siswa?: StudentBrief | null
  count: number
  open: number
  points: number
  latest: string
}

export const sumsByStudent = (records: ViolationRecord[]): StudentSum[] =>
  ranked(records, ({ siswa_id }) => siswa_id).map(({ key, rows, points }) => ({
    id: key,
    Siswa: rows[0]!.Siswa,
    count: rows.length,
    open: rows.filter(({ status }) => status !== 'SELESAI').length,
    points,
    latest: rows
      .map(({ tanggal }) => tanggal)
      .sort()
      .at(-1)!,
  }))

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

/** The months of one calendar year, as far as the school reports them. */
export const trendOf = ({ tren_bulanan = [] }: ViolationAnalytics, year: number): TrendMonth[] =>
  tren_bulanan
    .filter(({ bulan }) => bulan.startsWith(`${year}-`))
    .map(({ bulan, jumlah, poin }) => ({
      nama_bulan: MONTH_NAMES[Number(bulan.slice(5)) - 1],
      total_kasus: jumlah,
      total_poin: poin,
    }))

/** In percent. A month without reports keeps a stub. */
export const barHeight = (cases: number, maxCases: number) => Math.max(5, maxCases ? (cases / maxCases) * 100 : 0)
