import { holdersOf, own, where } from '../engine/access.ts'

// Who looks after students. These rules are judged on the student's own row.

/** For their own students only: the homeroom teacher, and the head of the programme. */
export const carers = [
  own.homeroom(),
  where(holdersOf('KAPROG'), ({ kelas_id }, { records, user }) =>
    [user.unit_ids].flat().includes(records.get('academic/kelas', kelas_id)?.jurusan_id ?? ''),
  ),
]

/** May change every student's record, also many at once. */
export const office = ['academic.students.manage', 'academic.students.update']

export const editors = [...office, ...carers]

/** The principal, and the office that writes the school's papers. */
export const officeHolders = [holdersOf('KEPALA_SEKOLAH', 'TU_KEPALA', 'TU_PERSURATAN', 'TU_KEPEGAWAIAN')]

/** May know what has happened to a student: warnings, counselling, why they left. */
export const confidants = [...editors, 'academic.students.view.list', 'bpbk.view', 'kesiswaan.view']
