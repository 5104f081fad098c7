import { text } from '../engine/action.ts'
import { schoolYearOf } from '../engine/clock.ts'
import type { Row, Seed } from '../engine/store.ts'

type Reader = Parameters<Seed>[0]
type Student = Row<'academic/siswa'>
export type Graduate = { siswa: Student; kelas?: Row<'academic/kelas'>; year?: Row<'academic/tahun-pelajaran'> }

/** From which class a student leaves, and in which school year. */
export function graduateOf(school: Reader, siswa: Student): Graduate {
  const years = school.find('academic/tahun-pelajaran')
  const [last] = school.find('academic/siswa-akademik', { siswa_id: siswa.id, status: 'LULUS' })
  const kelas = school.get('academic/kelas', last?.kelas_id ?? siswa.kelas_id)
  if (last) return { siswa, kelas, year: years.find(({ id }) => id === last.tahun_pelajaran_id) }
  const left = siswa.status === 'LULUS' && siswa.tanggal_keluar && schoolYearOf(siswa.tanggal_keluar).name
  return { siswa, kelas, year: years.find(({ tahun, is_active }) => (left ? tahun === left : is_active)) }
}

/** Those who have graduated and those in the final grade, by class and name. Without a year, of all years. */
export function graduatesOf(school: Reader, yearId?: string | null) {
  const seated = school.find('academic/siswa', { status: 'AKTIF' })
  const gradeOf = ({ kelas_id }: Student) => school.get('academic/kelas', kelas_id)?.tingkat ?? 0
  const finalGrade = Math.min(12, Math.max(1, ...seated.map(gradeOf)))
  const leaving = seated.filter((siswa) => gradeOf(siswa) >= finalGrade)
  const place = ({ kelas, siswa }: Graduate) => `${text(kelas?.nama_kelas) || 'Z'} ${siswa.nama_siswa}`
  const byPlace = new Intl.Collator('id', { numeric: true })
  return [...leaving, ...school.find('academic/siswa', { status: 'LULUS' })]
    .map((siswa) => graduateOf(school, siswa))
    .filter(({ year }) => !yearId || year?.id === yearId)
    .sort((a, b) => byPlace.compare(place(a), place(b)))
}

/** As the papers name a graduate. */
export const particularsOf = ({ siswa: { nama_siswa, nis, nisn }, kelas, year }: Graduate) => ({
  nama_siswa,
  nis,
  nisn,
  kelas: kelas?.nama_kelas ?? 'Alumni',
  tahun_pelajaran: year?.tahun ?? '-',
})
