import { isGenap } from '../academic/seating.ts'
import { text, type Call } from '../engine/action.ts'
import { schoolYearOf } from '../engine/clock.ts'
import type { Row, Seed } from '../engine/store.ts'
import { graduates as isFinalGrade } from '../students/transition.ts'
import { verdictOf } from '../students/verdicts.ts'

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
  if (left) return { siswa, kelas, year: years.find(({ tahun }) => tahun === left) }
  // The transition seats students for the next year while the old one still runs.
  const registered = school.find('academic/siswa-akademik', { siswa_id: siswa.id }).map((one) => one.tahun_pelajaran_id)
  const theirs = years.filter(({ id, is_active }) => is_active || registered.includes(id))
  return { siswa, kelas, year: theirs.sort((a, b) => a.tahun.localeCompare(b.tahun)).at(-1) }
}

/** The semester with which they leave. */
export const closingOf = (school: Reader, { year }: Pick<Graduate, 'year'>) =>
  school.find('academic/semester', { tahun_pelajaran_id: year?.id ?? '' }).find(isGenap)

/** Whether the diploma is earned: before the transition, by the last word of a council that met in the second semester. */
export function hasPassed(call: Call, { siswa, kelas, year }: Graduate) {
  if (siswa.status !== 'AKTIF') return siswa.status === 'LULUS'
  if (!kelas || !year || !isFinalGrade(call, kelas)) return false
  const closing = closingOf(call.records, { year })
  return (
    !!closing && !!verdictOf(call.records, siswa.id, { semester_id: closing.id })?.keputusan_akhir.startsWith('NAIK')
  )
}

/** Those who have graduated and those in the final grade, by year, class and name. Without a year, of all years. */
export function graduatesOf(call: Call, yearId?: string | null) {
  const { records: school } = call
  const leaving = school
    .find('academic/kelas')
    .filter((kelas) => isFinalGrade(call, kelas))
    .flatMap(({ id }) => school.find('academic/siswa', { kelas_id: id, status: 'AKTIF' }))
  const place = ({ kelas, siswa, year }: Graduate) =>
    `${text(year?.tahun)} ${text(kelas?.nama_kelas) || 'Z'} ${siswa.nama_siswa}`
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

/** The letters that state a graduation: those of the portal's archive, and those that the office has sent since. */
export function graduationLetters(school: Reader) {
  const sent = school
    .find('correspondence/surat-keluar', { status: 'DIKIRIM' })
    .filter(({ judul }) => /keterangan lulus/i.test(text(judul)))
    .map(({ nomor_surat, siswa_id, tanggal_surat }) => ({
      nomor_dokumen: nomor_surat,
      siswa_id,
      tanggal_terbit: text(tanggal_surat).slice(0, 10),
    }))
  return [...school.find('portal/skl'), ...sent]
}
