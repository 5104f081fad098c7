import type { Capability } from '@/core/auth'
import type { ScreenRoute } from '@/core/screen'

export const historyRights: Capability[] = ['academic.teaching.view', 'curriculum.view', 'attendance.reports.view']

export const routes: ScreenRoute[] = ['/attendance/riwayat-ajar', '/kurikulum/jurnal'].map((path) => ({
  path,
  screen: () => import('./RiwayatAjarPage'),
  capability: historyRights,
}))
