import type { AcademicStats } from '@/academic/rules'
import { getCurrentMonth, getTenantToday } from '@/core/time'

export type TahunPelajaran = {
  id: string
  /** `2026/2027` */
  tahun: string
  is_active: boolean
  _count: { Semester: number; Siswa: number; SiswaAktif: number }
}

export type Semester = {
  id: string
  /** `Ganjil` or `Genap`. Some schools write the word before it, or a number. */
  nama_semester: string
  tahun_pelajaran_id: string
  is_active: boolean
  tanggal_mulai: string
  tanggal_selesai: string
  TahunPelajaran: Pick<TahunPelajaran, 'id' | 'tahun'> | null
  _count: { SesiAbsensi: number; Siswa: number }
}

/** The school year, `2026/2027`, to which a month such as `2026-07` belongs. */
export function schoolYearOfMonth(month: string) {
  const year = Number(month.slice(0, 4)) - Number(month.slice(5, 7) < '07')
  return `${year}/${year + 1}`
}

/** The semester in which a day or a month lies, where the school has it. */
export const semesterOfDay = (semesters: Semester[], day: string) =>
  semesters.find(
    ({ nama_semester, TahunPelajaran }) =>
      TahunPelajaran?.tahun === schoolYearOfMonth(day) && isFirstHalf(nama_semester) === day.slice(5, 7) >= '07',
  )

/** The same month in another school year: `2025-12` for December in `2025/2026`. */
function monthInYear(month: string, tahun: string) {
  const [first, second] = tahun.split('/')
  const place = month.slice(5, 7)
  return `${place < '07' ? second : first}-${place}`
}

/** The same month in a school year, or the present one if that is still to come. */
export const monthSoFar = (month: string, tahun: string) => [monthInYear(month, tahun), getCurrentMonth()].sort()[0]!

/** The papers of a year that is over are signed by its end, also where they are printed again later. */
export function signingDayIn(year?: Pick<TahunPelajaran, 'tahun' | 'is_active'>) {
  const start = year && !year.is_active && Number(year.tahun.slice(0, 4))
  return start ? [getTenantToday(), `${start + 1}-06-30`].sort()[0]! : getTenantToday()
}

const marked = (label: string, isActive: boolean) => (isActive ? `${label} ⭐` : label)

export const tahunLabel = ({ tahun, is_active }: TahunPelajaran) => marked(tahun || 'TP', is_active)

export const semesterChoices = ['Ganjil', 'Genap'].map((value) => ({ value, label: `Semester ${value}` }))

/** `Ganjil` */
export const semesterName = ({ nama_semester }: Pick<Semester, 'nama_semester'>) =>
  nama_semester.replace(/^semester\s+/i, '').trim()

export function semesterLabel(semester: Pick<Semester, 'nama_semester' | 'is_active'>) {
  const name = semesterName(semester).replace(/^semester$/i, '')
  return marked(/^\d*$/.test(name) ? `Semester ${name}`.trim() : name, semester.is_active)
}

/** The semester to start with in a year: its active one, else its first. A year without any takes the school's. */
export const activeSemesterOf = (ofYear: Semester[], all: Semester[]) =>
  ofYear.find((semester) => semester.is_active) ?? ofYear[0] ?? all.find((semester) => semester.is_active)

/** A school year together with one of its semesters. */
export type PeriodOption = {
  key: string
  tpId: string
  semesterId: string
  /** `2026/2027 • Ganjil` */
  label: string
  tpTahun: string
  semesterNama: string
  isActive: boolean
}

export const isFirstHalf = (name: string) => /ganjil|gasal|1/i.test(name)

/** Whether two names mean the same half of a year, as `Genap` and `Semester 2` do. */
export const isSameHalf = (one: string, other: string) => halfOf(one) === halfOf(other)

const halfOf = (name: string) => (isFirstHalf(name) ? 1 : /genap|2/i.test(name) ? 2 : name)

/** A semester's last month: by its name, where the school has entered no dates. */
export const lastMonthOf = ({ nama_semester, tanggal_selesai, TahunPelajaran }: Semester) =>
  tanggal_selesai.slice(0, 7) ||
  (TahunPelajaran && monthInYear(isFirstHalf(nama_semester) ? '0000-12' : '0000-06', TahunPelajaran.tahun))

/**
 * Whether a day lies in a semester. The running one goes on until the next is activated, and has what is planned beyond
 * the school's last one.
 */
export function isInSemester(day: string | undefined, id: string, semesters: Semester[]) {
  if (!day || !semesters.length) return true
  const own = semesterOfDay(semesters, day)
  if (own?.id === id) return true
  const running = semesters.find((one) => one.id === id && one.is_active)
  const isLate = !!running && day.slice(0, 7) > (lastMonthOf(running) || '')
  return isLate && (!own || day.slice(0, 10) <= getTenantToday())
}

/** Every year's semesters: the active year first, then the latest; in a year the odd semester before the even one. */
export function periodOptions(years: TahunPelajaran[], semesters: Semester[]): PeriodOption[] {
  const order = years.toSorted(
    (a, b) => Number(b.is_active) - Number(a.is_active) || (a.tahun < b.tahun ? 1 : a.tahun > b.tahun ? -1 : 0),
  )
  // Where semesters name no year, each belongs to all.
  const isShared = !semesters.some((semester) => years.some(({ id }) => id === semester.tahun_pelajaran_id))
  return order.flatMap((year) =>
    semesters
      .filter((semester) => isShared || semester.tahun_pelajaran_id === year.id)
      .toSorted((a, b) => Number(isFirstHalf(b.nama_semester)) - Number(isFirstHalf(a.nama_semester)))
      .map((semester) => ({
        key: `${year.id}___${semester.id}`,
        tpId: year.id,
        semesterId: semester.id,
        label: `${year.tahun} • ${semesterName(semester)}`,
        tpTahun: year.tahun,
        semesterNama: semesterName(semester),
        isActive: year.is_active && semester.is_active,
      })),
  )
}

/** `Ganjil (2026/2027)`, from whichever answer knows it. */
export function runningSemester(stats?: Partial<AcademicStats>, active?: Semester | null) {
  const name = stats?.semester?.nama_semester || stats?.active_semester || active?.nama_semester
  const year = stats?.tahun_pelajaran ?? stats?.semester?.TahunPelajaran ?? active?.TahunPelajaran
  if (!name) return '-'
  return year?.tahun ? `${name} (${year.tahun})` : name
}

/** What follows a semester: the other half of its year, or the first half of the next. */
export const nextPeriod = ({
  nama_semester,
  TahunPelajaran,
}: Pick<Semester, 'nama_semester'> & { TahunPelajaran: { tahun: string } | null }) => {
  const start = Number(TahunPelajaran?.tahun.slice(0, 4))
  return isFirstHalf(nama_semester)
    ? { tahun: TahunPelajaran?.tahun ?? '', semester: 'Genap' }
    : { tahun: start ? `${start + 1}/${start + 2}` : '', semester: 'Ganjil' }
}

type Period = { tahun: string; semester: string }
const placeOf = (tahun: string, name: string) => `${tahun} ${isFirstHalf(name) ? 1 : 2}`
const placeOfSemester = ({ nama_semester, TahunPelajaran }: Semester) =>
  placeOf(TahunPelajaran?.tahun ?? '', nama_semester)

/** Whether a period lies before a semester. */
export const isBefore = ({ tahun, semester }: Period, other: Semester) =>
  placeOf(tahun, semester) < placeOfSemester(other)

/** Whether a semester lies before the one at work: the next one is no more active than those that are over. */
export function isOver(id: string | undefined, semesters: Semester[]) {
  const [one, running] = [semesters.find((each) => each.id === id), semesters.find(({ is_active }) => is_active)]
  return !!one && !!running && placeOfSemester(one) < placeOfSemester(running)
}

/** The last semester before a period. */
export const latestBefore = (semesters: Semester[], { tahun, semester }: Period) =>
  semesters
    .filter((one) => placeOfSemester(one) < placeOf(tahun, semester))
    .sort((a, b) => placeOfSemester(a).localeCompare(placeOfSemester(b)))
    .at(-1)
