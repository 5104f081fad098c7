/*
 * Maps the addresses of the letter pages to screens imported on demand; the public letter is
 * marked `open`, and approval names the capability for signing.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/surat/:token', screen: () => import('./SuratKeluarPublicViewPage'), open: true, example: '/surat/contoh' },
  {
    path: '/correspondence/disposisi/:id',
    screen: () => import('./DispositionPage'),
    example: '/correspondence/disposisi/masuk-4',
  },
  {
    path: '/correspondence/surat-keluar/:id/approve',
    screen: () => import('./SuratKeluarQuickApprovePage'),
    capability: 'correspondence.outbox.sign',
    example: '/correspondence/surat-keluar/surat-1/approve',
  },
]
