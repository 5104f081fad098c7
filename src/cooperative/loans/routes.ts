import type { ScreenRoute } from '@/core/screen'

// It asks for no right: whoever is no officer sees their own.
export const routes: ScreenRoute[] = [{ path: '/cooperative/loans', screen: () => import('./Loans') }]
