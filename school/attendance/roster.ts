import { homeroomHolders } from '../access/people.ts'
import { educators, where } from '../engine/access.ts'
import type { Records } from '../engine/store.ts'

export type Readable = Pick<Records, 'get' | 'find'>

const byName = new Intl.Collator('id')

/** The students of a class by name: those of today, or those who sat in it in another school year. */
export function rosterOf(records: Readable, kelas_id: unknown, tahun_pelajaran_id?: string | null) {
  const isOtherYear = records.get('academic/tahun-pelajaran', tahun_pelajaran_id)?.is_active === false
  const enrolled = () => records.find('academic/siswa-akademik', { kelas_id, tahun_pelajaran_id })
  const roster = isOtherYear
    ? [...new Set(enrolled().map(({ siswa_id }) => siswa_id))].flatMap((id) => records.get('academic/siswa', id) ?? [])
    : records.find('academic/siswa', { kelas_id, status: 'AKTIF' })
  return roster.toSorted((a, b) => byName.compare(a.nama_siswa, b.nama_siswa))
}

export function homeroomTeacherOf(records: Readable, kelas_id: unknown) {
  const [post] = kelas_id ? records.find('academic/struktur-organisasi', { kelas_id, kode: 'WALIKELAS' }) : []
  const [holder] = post ? homeroomHolders(records, post.id) : []
  const guru = records.get('academic/guru', holder?.guru_id)
  return guru ? { nama_guru: guru.nama_guru, nip: guru.nip ?? null } : null
}

/** Who teaches in the row's class; where the row names a subject, that one. */
export const teachersOfClass = where(educators, ({ kelas_id, mapel_id }, { records, user }) => {
  if (!user.guru_id || !kelas_id) return false
  const match = { guru_id: user.guru_id, kelas_id, ...(!!mapel_id && { mapel_id }) }
  return records.find('kurikulum/guru-mapel', match).length + records.find('kurikulum/jadwal-kbm', match).length > 0
})
