import type { ScreenRoute } from '@/core/screen'

// It asks for no right: whoever is no cashier sees the catalogue.
export const routes: ScreenRoute[] = [{ path: '/cooperative/pos', screen: () => import('./POS') }]
