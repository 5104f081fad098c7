import { homeroomIn, studentsIn } from '../academic/seating.ts'
import { educators, where } from '../engine/access.ts'
import type { Records } from '../engine/store.ts'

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

/** Who leads a class today, or led it in another school year. */
export function homeroomTeacherOf(records: Readable, kelas_id: unknown, tahun_pelajaran_id?: string | null) {
  const guru = homeroomIn(records, kelas_id, tahun_pelajaran_id)
  return guru ? { nama_guru: guru.nama_guru, nip: guru.nip ?? null } : null
}

/** Who teaches in the row's class; where the row names a subject, that one. */
export const teachersOfClass = where(educators, ({ kelas_id, mapel_id }, { records, user }) => {
  if (!user.guru_id || !kelas_id) return false
  const match = { guru_id: user.guru_id, kelas_id, ...(!!mapel_id && { mapel_id }) }
  return records.find('kurikulum/guru-mapel', match).length + records.find('kurikulum/jadwal-kbm', match).length > 0
})
