/*
 * Registers two screens with their access rules; each page's code loads only when its `screen` is
 * called.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsLetterBook } from '@/documents/readers'

export const routes: ScreenRoute[] = [
  { path: '/reports', screen: () => import('./ReportsPage'), capability: 'dashboard.view.kepsek', posts: ['isKepsek'] },
  { path: '/correspondence/buku-agenda', screen: () => import('./BukuAgendaTemplatePage'), readers: readsLetterBook },
]
