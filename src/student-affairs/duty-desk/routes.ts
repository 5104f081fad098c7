import type { ScreenRoute } from '@/core/screen'

const desk = ['/kesiswaan/piket', '/attendance/dispensasi', '/attendance/jurnal-piket', '/attendance/terlambat']

export const routes: ScreenRoute[] = [
  ...desk.map((path) => ({ path, screen: () => import('./PiketPage') })),
  { path: '/kesiswaan/pos-keamanan', screen: () => import('./PiketSecurityStandalonePage') },
]
