/*
 * Declares the rights to grades, council meetings and report cards as plain data, and grants some
 * of them by role and by post, as full paths or with a trailing wildcard.
 */
import type { Capabilities } from '../engine/capabilities.ts'

export const capabilities: Capabilities = {
  modules: {
    'academic.activities': ['Nilai', 'grades.view grades.update'],
    'academic.pleno': ['Rapat pleno', 'view manage'],
    'rapor.settings': ['Rapor', 'view manage'],
    'rapor.cetak': ['Rapor: menu cetak', ''],
    'rapor.manage': ['Rapor: mengelola nilai seluruh kelas', ''],
  },
  roles: {
    GURU: 'academic.activities.grades.update',
  },
  posts: {
    KURIKULUM: 'rapor.*',
    WALIKELAS: 'rapor.cetak',
    KAPROG: 'rapor.cetak',
    KEPALA_SEKOLAH: 'rapor.settings.*',
    TU_KEPALA: 'rapor.settings.*',
  },
}
