/*
 * Lists the menu entries for academic data and the curriculum as plain rows: a number, a path, a
 * label, an icon name, the right it goes with, and one or more roles. Only the calendar names
 * roles besides ADMIN.
 */
import type { Menus } from '../seed/menus.ts'

export const menus: Menus = {
  Akademik: [
    [10010, '/academic/tahun-pelajaran', 'Tahun Pelajaran', 'Calendar', 'academic.years.view.list', 'ADMIN'],
    [10020, '/academic/semester', 'Semester', 'CalendarDays', 'academic.semesters.view.list', 'ADMIN'],
    [10030, '/academic/jurusan', 'Jurusan', 'Briefcase', 'academic.structures.view.list', 'ADMIN'],
    [10040, '/academic/kelas', 'Kelas', 'School', 'academic.structures.view.list', 'ADMIN'],
    [10050, '/academic/mapel', 'Mata Pelajaran', 'BookOpen', 'academic.subjects.view.list', 'ADMIN'],
    [
      10110,
      '/academic/struktur-organisasi',
      'Struktur Organisasi',
      'Network',
      'academic.structures.view.tree',
      'ADMIN',
    ],
  ],
  Kurikulum: [
    [11040, '/kurikulum/kalender', 'Kalender Akademik', 'Calendar', 'curriculum.view', 'ADMIN', 'GURU', 'SISWA'],
  ],
}
