/*
 * Ties three paths to screens that are imported when needed, each with the settings of
 * `sarprasPeople`.
 */
import type { ScreenRoute } from '@/core/screen'
import { sarprasPeople } from '@/facilities/readers'

export const routes: ScreenRoute[] = [
  { path: '/sarpras/inventory', screen: () => import('./SarprasInventoryPage'), ...sarprasPeople },
  { path: '/sarpras/siplah', screen: () => import('./SIPLaHAuditVerifyPage'), ...sarprasPeople },
  {
    path: '/sarpras/siplah/:number',
    // The same screen, which reads `:number` and asks for it on opening.
    screen: () => import('./SIPLaHAuditVerifyPage'),
    ...sarprasPeople,
    example: '/sarpras/siplah/PO-SIPLAH-7001',
  },
]
