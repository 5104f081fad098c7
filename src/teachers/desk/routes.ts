/*
 * Registers the archive page, loaded on demand, for those whom `readsPapers` admits.
 */
import type { ScreenRoute } from '@/core/screen'
import { readsPapers } from '@/teachers/readers'

export const routes: ScreenRoute[] = [
  { path: '/documents/member-docs', screen: () => import('./MemberDocsPage'), readers: readsPapers },
]
