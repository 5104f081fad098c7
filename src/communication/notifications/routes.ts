/*
 * Maps the notifications path to a page that loads on demand.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [{ path: '/notifications', screen: () => import('./NotificationsPage') }]
