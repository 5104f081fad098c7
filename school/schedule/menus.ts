/*
 * Lists the schedule pages for the menu in two groups, each row giving a number, a path, a label,
 * an icon's name, the rights parted by spaces, and the roles.
 */
import type { Menus } from '../seed/menus.ts'

/**
 * The rows need not follow their numbers: 11055 stands after 11060.
 */
export const menus: Menus = {
  Kurikulum: [
    [11010, '/kurikulum/jadwal', 'Jadwal Pelajaran', 'Clock', 'academic.schedules.view.list', 'ADMIN', 'GURU'],
    [11050, '/kurikulum/jam-kbm', 'Pengaturan Jam KBM', 'Clock', 'curriculum.manage', 'ADMIN'],
    [
      11060,
      '/kurikulum/jadwal-piket',
      'Jadwal Piket Guru',
      'ShieldCheck',
      'curriculum.manage academic.schedules.view.list',
      'ADMIN',
      'GURU',
    ],
    [11055, '/kurikulum/periode-kbm', 'Periode PKL & Blok', 'CalendarDays', 'curriculum.manage', 'ADMIN'],
  ],
  Kesiswaan: [[15055, '/kesiswaan/pembina-upacara', 'Pembina Upacara', 'Flag', 'kesiswaan.view', 'ADMIN']],
}
