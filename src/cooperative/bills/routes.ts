/*
 * Route of the bill screen, whose code is imported on demand.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [{ path: '/cooperative/ppob', screen: () => import('./PPOB') }]
