import { homeroomIn } from '../../academic/seating.ts'
import type { Row } from '../../engine/rows.ts'
import type { Records } from '../../engine/store.ts'
import type { Thread } from './members.ts'

/** To whom a student's parents write. Their homeroom teacher needs an account to read it. */
export function teacherOfParents(records: Records, siswa?: Row<'academic/siswa'>) {
  const guru = siswa?.status === 'AKTIF' ? homeroomIn(records, siswa.kelas_id) : undefined
  return guru?.user_id ?? undefined
}

/** A talk ends when the class has another teacher, or the student has left. */
export const isOpen = (records: Records, { siswa_id, member_ids }: Thread) =>
  !siswa_id || teacherOfParents(records, records.get('academic/siswa', siswa_id)) === member_ids[0]

/** Parents have no account, so nobody can call them or begin another talk. */
export function parentsOf(records: Records, siswa_id: string) {
  const siswa = records.get('academic/siswa', siswa_id)
  return { user_id: '', name: `Orang tua ${siswa?.nama_siswa ?? 'siswa'}`, role: 'ORANG_TUA', avatar: null }
}
