// What the duty desk knows of a lesson that nobody has opened. Such a lesson is not stored, so this lies beside it.
import { text, type Call } from '../engine/action.ts'
import type { Records, Row } from '../engine/store.ts'
import { absenceOf } from '../student-affairs/leaveOf.ts'

const notes = 'attendance/sesi-catatan'
type Session = Row<'attendance/sesi-absensi'>

const keyOf = ({ jadwal_kbm_id, id, tanggal }: Session) => `${jadwal_kbm_id ?? id}/${tanggal}`

/** With the teacher's approved leave, the status that the desk has set, and its last reminder. */
export function withDeskNotes(records: Records, session: Session): Session {
  if (!session.id.startsWith('sched_')) return session
  const hours = { from: text(session.waktu_mulai).slice(11, 16), to: text(session.waktu_selesai).slice(11, 16) }
  const absence = absenceOf(records, session.guru_id, text(session.tanggal), hours)
  return { ...session, ...absence, ...records.get(notes, keyOf(session)), id: session.id }
}

export function noteAtDesk({ records }: Call, session: Session, note: Omit<Row<typeof notes>, 'id'>) {
  records.put(notes, { ...records.get(notes, keyOf(session)), ...note, id: keyOf(session) })
}
