/*
 * Sends four paths to the one desk page and a fifth to the gate page, each imported on demand
 * under its `readers` rule.
 */
import type { ScreenRoute } from '@/core/screen'
import { keepsDutyDesk, verifiesPermits } from '@/student-affairs/readers'

const desk = ['/kesiswaan/piket', '/attendance/dispensasi', '/attendance/jurnal-piket', '/attendance/terlambat']

export const routes: ScreenRoute[] = [
  ...desk.map((path) => ({ path, screen: () => import('./PiketPage'), readers: keepsDutyDesk })),
  { path: '/kesiswaan/pos-keamanan', screen: () => import('./PiketSecurityStandalonePage'), readers: verifiesPermits },
]
