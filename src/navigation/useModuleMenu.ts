import { useMemo } from 'react'
import { useLocation } from 'react-router'

import { isPlatformSuperAdmin, rightsOf, userHasCapability } from '@/core/auth'
import { useAuthStore, type SessionUser } from '@/core/session'
import { useSidebarMenu } from '@/navigation/server-menu/queries'

import { getModuleForPath } from './appModules'
import { consoleEntries, moduleEntries } from './appSidebar'

/** Staff may read the settings, but not all that stands beside them, whatever the server's menu holds. */
const closed: Record<string, (user: SessionUser | null) => boolean> = {
  '/settings/backup': (user) => {
    const { isAdmin, isPlatformSupportUser } = rightsOf(user)
    return !isAdmin && !isPlatformSupportUser
  },
  '/management/web-sekolah': (user) => !userHasCapability(user, 'portal.manage'),
}

/** The pages of the module on screen; for the platform's staff the whole console. */
export function useModuleMenu() {
  const { pathname } = useLocation()
  const user = useAuthStore((session) => session.user)
  const isPlatform = isPlatformSuperAdmin(user?.role.name, user?.tenant_id)
  const module = getModuleForPath(pathname)
  const menu = useSidebarMenu(isPlatform || !!module)
  const entries = useMemo(
    () =>
      isPlatform
        ? consoleEntries(menu.data ?? [])
        : moduleEntries(menu.data ?? [], module).filter(({ path }) => !closed[path]?.(user)),
    [menu.data, module, isPlatform, user],
  )
  // One without entries still leads home.
  return { isPlatform, module, menu, entries, hasMenu: isPlatform || !!module }
}
