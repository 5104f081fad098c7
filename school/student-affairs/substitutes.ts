import type { Session } from '../attendance/sessionsOfDay.ts'
import { notify } from '../communication/notify.ts'
import { Refusal, text, type Call } from '../engine/action.ts'
import type { Records, Row } from '../engine/store.ts'
import { leaveOf } from './leaveOf.ts'

export const hoursOf = ({ waktu_mulai, waktu_selesai }: Session) => ({
  from: text(waktu_mulai).slice(11, 16),
  to: text(waktu_selesai).slice(11, 16),
})

type Reader = Pick<Records, 'find' | 'get'>

/** What else a teacher teaches during a lesson, be it his own or a colleague's. */
export function lessonDuring(records: Reader, sessions: Session[], guru_id: string, lesson: Session) {
  const { from, to } = hoursOf(lesson)
  // What the timetable gives to somebody else leaves him free.
  const isHandedOver = (one: Session) => !!records.get('kurikulum/jadwal-kbm', one.jadwal_kbm_id)?.guru_pelaksana_id
  return sessions.find(
    (one) =>
      one.id !== lesson.id &&
      (one.guru_pelaksana_id === guru_id || (one.guru_id === guru_id && !isHandedOver(one))) &&
      hoursOf(one).from < to &&
      hoursOf(one).to > from,
  )
}

/** Nobody teaches twice at once: refuses a substitute who is away, or has a lesson at that time. */
export function checkSubstitute(
  records: Reader,
  { id, nama_guru }: Row<'academic/guru'>,
  lesson: Session,
  sessions: Session[],
) {
  const date = text(lesson.tanggal)
  const day = new Intl.DateTimeFormat('id-ID', { dateStyle: 'long', timeZone: 'UTC' }).format(new Date(date))
  const refuse = (why: string) => {
    throw new Refusal(409, `${nama_guru} ${why}. Pilih pengganti lain.`)
  }
  if (leaveOf(records, id, date, hoursOf(lesson))?.status === 'DISETUJUI') refuse(`sedang izin pada ${day}`)
  const other = lessonDuring(records, sessions, id, lesson)
  if (!other) return
  const { from, to } = hoursOf(other)
  const kelas = text(records.get('academic/kelas', other.kelas_id)?.nama_kelas)
  refuse(`mengajar ${kelas} pada ${day}, ${from.replace(':', '.')}–${to.replace(':', '.')}`)
}

/** Neither the teacher nor whoever stands in for him has to find it out by himself. */
export function tellStandIn(
  call: Call,
  lesson: { guru_id?: string | null; kelas_id?: string | null },
  inval: Row<'academic/guru'>,
  hours: string,
) {
  const guru = call.records.get('academic/guru', lesson.guru_id)
  const message = `${text(call.records.get('academic/kelas', lesson.kelas_id)?.nama_kelas)}, ${hours}`
  const subject = `Anda menggantikan ${text(guru?.nama_guru)}`
  notify(call, inval.user_id, { type: 'TASK', subject, message, path: '/dashboard?tab=kbm' })
  notify(call, guru?.user_id, { type: 'TASK', subject: `${inval.nama_guru} menggantikan Anda`, message })
}
