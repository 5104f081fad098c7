import { type AttendanceRecapRow, type CountedStatus } from '@/attendance/rules'
import { groupsOf } from '@/core/groups'

export type RecapViewMode = 'SUMMARY' | 'MATRIX'

export type ClassMonthlyRecap = { rows: AttendanceRecapRow[]; waliKelasName: string; waliKelasNip: string }

export const totalsOrder: CountedStatus[] = ['HADIR', 'IZIN', 'SAKIT', 'ALPA', 'TERLAMBAT']
export const matrixOrder: CountedStatus[] = ['HADIR', 'SAKIT', 'IZIN', 'ALPA', 'TERLAMBAT']

/** The classes to choose from, the preferred one first and starred, and which of them is shown. */
export function classChoice(options: { value: string; label: string }[], chosen: string, preferred: string) {
  const own = options.find(({ value }) => value === preferred)
  const isListed = options.some(({ value }) => value === chosen)
  return {
    options: own ? [{ ...own, label: `${own.label} ⭐` }, ...options.filter((one) => one !== own)] : options,
    kelasId: preferred && options.length && !isListed ? preferred : chosen || (options[0]?.value ?? ''),
  }
}

/** An assignment, or a lesson of the timetable. */
type Teaching = {
  mapel_id: string | null
  guru_id?: string | null
  kelas_id: string | null
  jurusan_id?: string | null
  Mapel?: { nama_mapel: string } | null
  Kelas?: { nama_kelas: string } | null
  Guru?: { nama_guru: string; nip?: string | null } | null
}

export type SubjectOption = Record<'mapelId' | 'mapelName' | 'guruName', string> &
  Partial<Record<'guruId' | 'guruNip', string | null>>

/** Each subject once, where it first stands, with the teacher of its last assignment. */
export function subjectOptions(assignments: Teaching[]): SubjectOption[] {
  const options = assignments.flatMap(({ mapel_id, Mapel, guru_id: guruId, Guru }) => {
    const teacher = { guruId, guruName: Guru?.nama_guru ?? '', guruNip: Guru?.nip }
    return mapel_id && Mapel?.nama_mapel ? [{ mapelId: mapel_id, mapelName: Mapel.nama_mapel, ...teacher }] : []
  })
  return [...new Map(options.map((option) => [option.mapelId, option])).values()]
}

type Class = { id: string; nama_kelas: string; jurusan_id?: string | null }

/** What a teacher teaches, class by class. An assignment to a major or the whole school stands for each of its classes. */
export function assignmentChips(assignments: Teaching[], classes: Class[]) {
  const classesOf = ({ kelas_id, Kelas, jurusan_id }: Omit<Teaching, 'mapel_id'>) =>
    kelas_id
      ? [{ id: kelas_id, nama_kelas: Kelas?.nama_kelas ?? 'Kelas' }]
      : classes.filter((kelas) => !jurusan_id || kelas.jurusan_id === jurusan_id)
  const chips = assignments.flatMap(({ mapel_id, Mapel, ...one }) =>
    !mapel_id
      ? []
      : classesOf(one).map(({ id, nama_kelas }) => ({
          id: `${mapel_id} ${id}`,
          mapelId: mapel_id,
          mapelName: Mapel?.nama_mapel ?? 'Mapel',
          kelasId: id,
          kelasName: nama_kelas,
        })),
  )
  return [...new Map(chips.map((chip) => [chip.id, chip])).values()]
}

const counted = [...totalsOrder, 'total_poin'] as const

/** Of several classes' students: who has changed between them within the month stands in both, with the days of each. */
export const joinClasses = (rows: AttendanceRecapRow[]) =>
  groupsOf(rows, (row) => row.siswa_id || row).map(([, all]) =>
    all.reduce((sum, row) => ({
      ...sum,
      ...Object.fromEntries(counted.map((field) => [field, sum[field] + row[field]])),
      dailyMap: { ...sum.dailyMap, ...row.dailyMap },
    })),
  )

/** The six months of the half-year that a month lies in. */
export function halfYearOf(bulan: string) {
  const first = Number(bulan.slice(5, 7)) >= 7 ? 7 : 1
  return Array.from({ length: 6 }, (_, n) => `${bulan.slice(0, 4)}-${String(first + n).padStart(2, '0')}`)
}

export type SemesterRecapRow = Record<'id' | 'nama' | 'nis', string> &
  Record<'hadir' | 'sakit' | 'izin' | 'alpa' | 'terlambat' | 'total_poin', number>

/** Each student's sums over the months. Late days get no column, but count in the share. */
export function sumSemester(months: AttendanceRecapRow[][]): SemesterRecapRow[] {
  const byStudent = groupsOf(months.flat(), (row) => row.siswa_id || row.nama_siswa).filter(([key]) => key)
  return byStudent.map(([id, rows]) => {
    const sum = (field: CountedStatus | 'total_poin') => rows.reduce((all, row) => all + row[field], 0)
    const counts = {
      hadir: sum('HADIR'),
      sakit: sum('SAKIT'),
      izin: sum('IZIN'),
      alpa: sum('ALPA'),
      terlambat: sum('TERLAMBAT'),
    }
    return { id, nama: rows[0]!.nama_siswa, nis: rows[0]!.nis, ...counts, total_poin: sum('total_poin') }
  })
}
