/*
 * Offers the chat page at its path, loaded on demand, to those whom `hasMessenger` admits.
 */
import { hasMessenger } from '@/communication/readers'
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/communication', screen: () => import('./CommunicationCenterPage'), readers: hasMessenger },
]
