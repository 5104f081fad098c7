/*
 * Holds the Kurikulum group of the menu as plain tuples, read by position: a number, a route, a
 * label, an icon name, a permission and then the roles. The numbers do not rise in list order.
 */
import type { Menus } from '../seed/menus.ts'

export const menus: Menus = {
  Kurikulum: [
    [11070, '/kurikulum/perangkat', 'Perangkat Ajar (RPP)', 'FileText', 'curriculum.view', 'ADMIN', 'GURU'],
    [11075, '/kurikulum/struktur', 'Struktur Kurikulum', 'Network', 'curriculum.view', 'ADMIN'],
    [11077, '/kurikulum/kosp', 'Dokumen KOSP', 'BookOpen', 'curriculum.manage', 'ADMIN'],
    [11085, '/kurikulum/evaluasi-kinerja', 'Evaluasi Kinerja Guru', 'Award', 'curriculum.view', 'ADMIN'],
    [11072, '/kurikulum/atp', 'ATP, KKTP & Program', 'Route', '', 'GURU'],
    [11080, '/kurikulum/supervisi', 'Supervisi Akademik', 'Eye', 'curriculum.view', 'ADMIN'],
    [11090, '/kurikulum/rekap-kbm', 'Rekap KBM', 'ChartColumn', 'curriculum.view', 'ADMIN'],
  ],
}
