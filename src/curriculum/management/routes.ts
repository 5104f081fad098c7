/*
 * Lists the curriculum office's screens, each loaded only when its path is opened. Most of them
 * share one set of capabilities.
 */
import type { ScreenRoute } from '@/core/screen'

/**
 * Shared by the four screens for dashboard, structure, supervision and evaluation. Teacher
 * monitoring has its own list, and the standards screen goes by role instead.
 */
const capability: ScreenRoute['capability'] = ['curriculum.view', 'dashboard.view.kepsek']

export const routes: ScreenRoute[] = [
  { path: '/kurikulum/dashboard', screen: () => import('./office/KurikulumDashboard'), capability },
  { path: '/kurikulum/struktur', screen: () => import('./structure/MasterStrukturPage'), capability },
  { path: '/kurikulum/supervisi', screen: () => import('./supervision/SupervisiPage'), capability },
  { path: '/kurikulum/evaluasi-kinerja', screen: () => import('./evaluation/EvaluasiKinerjaGuruView'), capability },
  {
    path: '/attendance/guru-monitoring',
    screen: () => import('./office/GuruMonitoringPage'),
    capability: ['attendance.reports.view', 'curriculum.view'],
  },
  { path: '/superadmin/kurikulum-standards', screen: () => import('./structure/KurikulumStandardsPage'), roles: ['SUPERADMIN'] },
]
