/*
 * Declares the rights over teachers' records and teaching assignments, lets GURU view the
 * assignments, and gives three posts wider patterns.
 */
import type { Capabilities } from '../engine/capabilities.ts'

export const capabilities: Capabilities = {
  modules: {
    'academic.teachers': ['Guru dan staf', 'view.list create update delete manage'],
    'academic.teaching': ['Penugasan mengajar', 'view manage'],
  },
  roles: {
    GURU: 'academic.teaching.view',
  },
  posts: {
    KURIKULUM: 'academic.teachers* academic.teaching*',
    TU_KEPALA: 'academic.teachers*',
    TU_KEPEGAWAIAN: 'academic.teachers*',
  },
}
