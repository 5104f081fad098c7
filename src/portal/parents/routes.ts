/*
 * Registers one wildcard path for the parent app, imported only on demand.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/parent-app/*', screen: () => import('./ParentApp'), open: true, example: '/parent-app/access' },
]
