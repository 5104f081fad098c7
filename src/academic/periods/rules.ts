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

const marked = (label: string, isActive: boolean) => (isActive ? `${label} ⭐` : label)

export const tahunLabel = ({ tahun, is_active }: TahunPelajaran) => marked(tahun || 'TP', is_active)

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

const isFirstHalf = (semester: Semester) => /ganjil|1/i.test(semester.nama_semester)

/** Every year's semesters: the year at work first, then the latest; in a year the odd semester before the even one. */
export function periodOptions(years: TahunPelajaran[], semesters: Semester[]): PeriodOption[] {
  const order = years.toSorted(
    (a, b) => Number(b.is_active) - Number(a.is_active) || (a.tahun < b.tahun ? 1 : a.tahun > b.tahun ? -1 : 0),
  )
  // Where semesters name no year, each belongs to all.
  const isShared = !semesters.some((semester) => years.some(({ id }) => id === semester.tahun_pelajaran_id))
  return order.flatMap((year) =>
    semesters
      .filter((semester) => isShared || semester.tahun_pelajaran_id === year.id)
      .toSorted((a, b) => Number(isFirstHalf(b)) - Number(isFirstHalf(a)))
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
