import type { ScreenRoute } from '@/core/screen'

// Who has none of the officers' rights sees their own share.
export const routes: ScreenRoute[] = [{ path: '/cooperative/shu', screen: () => import('./SHU') }]
