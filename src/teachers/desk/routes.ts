import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [{ path: '/documents/member-docs', screen: () => import('./MemberDocsPage') }]
