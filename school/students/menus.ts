/*
 * Lists the menu entries for students under the heading `Akademik`, as plain data for the menu
 * seed.
 */
import type { Menus } from '../seed/menus.ts'

/**
 * Each entry holds a number, a path, a label, an icon and the permissions, and all but `Kartu
 * Siswa` end with `ADMIN`. Several permissions share one string, parted by a space. The entries
 * stand in ascending order of their numbers.
 */
export const menus: Menus = {
  Akademik: [
    [
      10070,
      '/academic/siswa',
      'Siswa',
      'GraduationCap',
      'academic.students.view.list academic.homeroom.manage',
      'ADMIN',
    ],
    [10080, '/academic/siswa-cards', 'Kartu Siswa', 'IdCard', 'academic.students.update academic.homeroom.manage'],
    [10082, '/academic/ppdb-mapping', 'Pemetaan PPDB', 'Users', 'academic.students.manage', 'ADMIN'],
    [10084, '/academic/registrasi-siswa', 'Registrasi Siswa', 'ClipboardList', 'academic.students.view.list', 'ADMIN'],
    [10086, '/academic/dapodik', 'Integrasi Dapodik', 'Database', 'academic.dapodik.view', 'ADMIN'],
    [10090, '/academic/buku-induk', 'Buku Induk', 'BookUser', 'academic.students.view.list', 'ADMIN'],
    [10095, '/academic/pleno', 'Sidang Pleno', 'Users', 'academic.pleno.view', 'ADMIN'],
    [10100, '/academic/transition', 'Kenaikan & Kelulusan', 'RefreshCw', 'academic.transitions.manage', 'ADMIN'],
  ],
}
