/*
 * Menu entries for staff records and teaching assignments under two headings; each tuple holds,
 * among other things, a route, a label and a permission name.
 */
import type { Menus } from '../seed/menus.ts'

export const menus: Menus = {
  Akademik: [
    [10060, '/academic/guru', 'Guru & Staf', 'Users', 'academic.teachers.view.list', 'ADMIN'],
    [10120, '/documents/member-docs', 'Arsip Dokumen', 'Archive', 'academic.teachers.manage', 'ADMIN'],
  ],
  Kurikulum: [
    [11020, '/kurikulum/guru-mapel', 'Penugasan Guru', 'UserCheck', 'academic.teaching.manage', 'ADMIN'],
    [11030, '/kurikulum/wali-kelas', 'Wali Kelas', 'School', 'academic.structures.update', 'ADMIN'],
  ],
}
