/*
 * Ties `/profile` to its page, imported when `screen` is called.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [{ path: '/profile', screen: () => import('./ProfilePage') }]
