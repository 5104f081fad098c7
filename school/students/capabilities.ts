/*
 * Names the permissions of the student modules, which routes such as those for cards, Dapodik and
 * deletion ask for, and lists for each of four posts the permissions that it brings.
 */
import type { Capabilities } from '../engine/capabilities.ts'

export const capabilities: Capabilities = {
  modules: {
    'academic.students': ['Siswa', 'view.list create update delete manage'],
    'academic.homeroom': ['Kelas binaan', 'manage'],
    'academic.transitions': ['Kenaikan dan kelulusan', 'manage'],
    'academic.dapodik': ['Dapodik', 'view'],
  },
  posts: {
    KURIKULUM: 'academic.dapodik.view academic.students* academic.transitions.manage academic.pleno*',
    KESISWAAN: 'academic.students.view.list academic.students.update',
    WALIKELAS: 'academic.homeroom.manage',
    TU_KEPALA: 'academic.students* academic.dapodik.view',
  },
}
