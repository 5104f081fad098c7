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
