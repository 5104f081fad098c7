/*
 * Lists the two roster screens with the path, capabilities and posts that go with each. The page
 * code is loaded by a dynamic import when `screen` is called.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  {
    path: '/kesiswaan/pembina-upacara',
    screen: () => import('./JadwalPembinaUpacaraPage'),
    capability: ['kesiswaan.view', 'kesiswaan.manage', 'academic.schedules.view.list'],
    posts: ['isKesiswaan', 'isKurikulum'],
  },
  {
    path: '/kurikulum/jadwal-piket',
    screen: () => import('./JadwalPiketGuruView'),
    capability: ['curriculum.manage', 'academic.schedules.view.list'],
    posts: ['isKurikulum'],
  },
]
