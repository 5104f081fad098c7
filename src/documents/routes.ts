import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/reports', screen: () => import('./ReportsPage'), capability: 'dashboard.view.kepsek' },
  { path: '/correspondence/buku-agenda', screen: () => import('./BukuAgendaTemplatePage') },
]
