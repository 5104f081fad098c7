/*
 * Registers the briefing page at `/briefing`, marked open and loaded on demand.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [{ path: '/briefing', screen: () => import('./DailyBriefingPage'), open: true }]
