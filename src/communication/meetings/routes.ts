/*
 * Maps `/meet` to the invitation page, whose code loads on demand.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [{ path: '/meet', screen: () => import('./InvitationPage') }]
