import type { Reader } from '@/core/viewer'

/** The curriculum office plans and runs the school's exams. */
export const managesExams: Reader = ({ isKurikulum, can }) => isKurikulum || can('cbt.exam.manage')

export const overseesExams: Reader = (viewer) => managesExams(viewer) || viewer.isKepsek || viewer.can('cbt.exam.view')

/** Every teacher has questions and sessions of his own. */
export const readsExams: Reader = (viewer) =>
  viewer.user?.role.name === 'GURU' || overseesExams(viewer) || viewer.can('academic.activities.grades.update')
