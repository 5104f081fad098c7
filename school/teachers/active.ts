import { text } from '../engine/action.ts'
import type { Records, Row } from '../engine/store.ts'

type Reader = Pick<Records, 'get' | 'find'>

/** Who works at the school now: whoever has left keeps a record, and an account that is switched off. */
export const activeStaff = (records: Reader) =>
  records.find('academic/guru').filter(({ user_id }) => records.get('user', user_id)?.status !== 'INACTIVE')

/** The teachers among them. Every count of today's teachers is the length of this list. */
export const activeTeachers = (records: Reader) =>
  activeStaff(records).filter(({ jenis_ptk }) => jenis_ptk !== 'TENAGA_KEPENDIDIKAN')

/** On which day somebody was switched off; nothing while he is here, or where nobody wrote it down. */
export function leftWorkOn(records: Reader, { user_id }: Pick<Row<'academic/guru'>, 'user_id'>) {
  const user = records.get('user', user_id)
  return user?.status === 'INACTIVE' ? text(user.inactive_since) : ''
}

/** The teachers of an earlier day, too: whoever has left since was one then. */
export function teachersSince(records: Reader, date: string) {
  const active = new Set(activeStaff(records))
  return records
    .find('academic/guru')
    .filter((guru) => guru.jenis_ptk !== 'TENAGA_KEPENDIDIKAN')
    .filter((guru) => active.has(guru) || leftWorkOn(records, guru) > date)
}
