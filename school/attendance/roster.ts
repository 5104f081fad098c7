import { homeroomInSemester, studentsIn } from '../academic/seating.ts'
import { educators, where } from '../engine/access.ts'
import { text } from '../engine/action.ts'
import type { Doc, Records, Row } from '../engine/store.ts'

export type Readable = Pick<Records, 'get' | 'find'>

const byName = new Intl.Collator('id')

/** The students of a class by name: those of today, or those who sat in it in another school year. */
export function rosterOf(records: Readable, kelas_id: unknown, tahun_pelajaran_id?: string | null) {
  const isOtherYear = records.get('academic/tahun-pelajaran', tahun_pelajaran_id)?.is_active === false
  const terms = isOtherYear ? records.find('academic/semester', { tahun_pelajaran_id }) : []
  const roster = isOtherYear
    ? [...new Set(terms.flatMap((semester) => studentsIn(records, String(kelas_id), semester)))]
    : records.find('academic/siswa', { kelas_id, status: 'AKTIF' })
  return roster.toSorted((a, b) => byName.compare(a.nama_siswa, b.nama_siswa))
}

/** Who leads a class today, or led it in another semester. */
export function homeroomTeacherOf(records: Readable, kelas_id: unknown, semester?: Row<'academic/semester'>) {
  const guru = homeroomInSemester(records, kelas_id, semester)
  return guru ? { nama_guru: guru.nama_guru, nip: guru.nip ?? null } : null
}

/**
 * Who teaches in the row's class, be it for a colleague, as one of several, or assigned to the whole major or school.
 * Where the row names a subject, that one.
 */
export const teachersOfClass = where(educators, ({ kelas_id, mapel_id }, { records, user: { guru_id } }) => {
  const kelas = records.get('academic/kelas', text(kelas_id))
  if (!guru_id || !kelas) return false
  const subject = mapel_id ? { mapel_id: text(mapel_id) } : {}
  const units = records.find('kurikulum/unit-pengajaran', { guru_id, is_active: true, ...subject })
  const taught: (Doc | undefined)[] = [
    ...records.find('kurikulum/guru-mapel', { guru_id, ...subject }),
    ...units.map((unit) => records.get('kurikulum/guru-mapel', unit.guru_mapel_id)),
    ...records.find('kurikulum/jadwal-kbm', { guru_id, ...subject }),
    ...records.find('kurikulum/jadwal-kbm', { guru_pelaksana_id: guru_id, ...subject }),
  ]
  const isHere = (one: Doc) =>
    one.kelas_id ? one.kelas_id === kelas.id : !one.jurusan_id || one.jurusan_id === kelas.jurusan_id
  return taught.some((one) => one && isHere(one))
})
