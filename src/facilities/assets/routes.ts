import type { Capability } from '@/core/auth'
import type { ScreenRoute } from '@/core/screen'

const capability: Capability[] = [
  'sarpras.inventory.view.list',
  'sarpras.inventory.manage',
  'sarpras.view',
  'sarpras.manage',
]

export const routes: ScreenRoute[] = [
  { path: '/sarpras/inventory', screen: () => import('./SarprasInventoryPage'), capability },
  { path: '/sarpras/siplah', screen: () => import('./SIPLaHAuditVerifyPage'), capability },
  {
    path: '/sarpras/siplah/:number',
    screen: () => import('./SIPLaHAuditVerifyPage'),
    capability,
    example: '/sarpras/siplah/PO-SIPLAH-7001',
  },
]
