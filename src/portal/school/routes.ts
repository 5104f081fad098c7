/*
 * Lists the portal's addresses, each loading its page on demand; the public ones are marked open,
 * and the management page asks for the portal.manage capability. Both portal addresses share one
 * page.
 */
import type { ScreenRoute } from '@/core/screen'

const portal = () => import('./PublicPortalPage')

export const routes: ScreenRoute[] = [
  { path: '/portal', screen: portal, open: true },
  { path: '/portal/:tenantSlug', screen: portal, open: true, example: '/portal/cakrawala' },
  {
    path: '/portal/:tenantSlug/berita/:articleSlug',
    screen: () => import('./PublicArticleDetailPage'),
    open: true,
    example: '/portal/cakrawala/berita/jadwal-pembagian-rapor',
  },
  { path: '/management/web-sekolah', screen: () => import('./WebSekolahCmsPage'), capability: 'portal.manage' },
]
