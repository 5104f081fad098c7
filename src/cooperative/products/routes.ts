import type { ScreenRoute } from '@/core/screen'

// It asks for no right: whoever is no store staff sees the shop window.
export const routes: ScreenRoute[] = [{ path: '/cooperative/products', screen: () => import('./Products') }]
