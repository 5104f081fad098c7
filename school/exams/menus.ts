/*
 * Lists the three menu entries for exams, where only the question bank's row names GURU beside
 * ADMIN.
 */
import type { Menus } from '../seed/menus.ts'

export const menus: Menus = {
  'Ujian CBT': [
    [14010, '/cbt/bank-soal', 'Bank Soal', 'BookOpen', 'academic.activities.grades.update', 'ADMIN', 'GURU'],
    [14020, '/cbt/jadwal', 'Jadwal Ujian', 'CalendarDays', 'cbt.exam.manage', 'ADMIN'],
    [14030, '/cbt/sesi', 'Sesi Ujian', 'MonitorCheck', 'cbt.exam.manage', 'ADMIN'],
  ],
}
