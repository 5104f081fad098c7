import { useLocation } from 'react-router'

import { isPlatformSuperAdmin } from '@/core/auth'
import { useAuthStore } from '@/core/session'
import { useSidebarMenu } from '@/navigation/server-menu/sidebar'

import { getModuleForPath } from './appModules'

/**
 * The module on screen, and the menu that it belongs to. The frame asks for it at once; what stands in it is worked out
 * where it is shown.
 */
export function useModule() {
  const { pathname } = useLocation()
  const isPlatform = useAuthStore(({ user }) => isPlatformSuperAdmin(user?.role.name, user?.tenant_id))
  const module = getModuleForPath(pathname)
  const menu = useSidebarMenu(isPlatform || !!module)
  // One without entries still leads home.
  return { isPlatform, module, menu, hasMenu: isPlatform || !!module }
}
