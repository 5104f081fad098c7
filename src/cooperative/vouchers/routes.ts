import type { ScreenRoute } from '@/core/screen'

// It asks for no right: whoever is no officer sees their own points.
export const routes: ScreenRoute[] = [{ path: '/cooperative/vouchers', screen: () => import('./Vouchers') }]
