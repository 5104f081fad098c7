import type { Records } from '../engine/store.ts'

type Reader = Pick<Records, 'get' | 'find'>

/** Who works at the school now: whoever has left keeps a record, and an account that is switched off. */
export const activeStaff = (records: Reader) =>
  records.find('academic/guru').filter(({ user_id }) => records.get('user', user_id)?.status !== 'INACTIVE')

/** The teachers among them. Every count of teachers is the length of this list. */
export const activeTeachers = (records: Reader) =>
  activeStaff(records).filter(({ jenis_ptk }) => jenis_ptk !== 'TENAGA_KEPENDIDIKAN')
