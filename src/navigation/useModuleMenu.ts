import { useMemo } from 'react'
import { useLocation } from 'react-router'

import { isPlatformSuperAdmin } from '@/core/auth'
import { useAuthStore } from '@/core/session'
import { useSidebarMenu } from '@/navigation/server-menu/queries'

import { getModuleForPath } from './appModules'
import { consoleEntries, moduleEntries } from './appSidebar'

/** The pages of the module on screen; for the platform's staff the whole console. */
export function useModuleMenu() {
  const { pathname } = useLocation()
  const isPlatform = useAuthStore(({ user }) => isPlatformSuperAdmin(user?.role.name, user?.tenant_id))
  const module = getModuleForPath(pathname)
  const menu = useSidebarMenu(isPlatform || !!module)
  const entries = useMemo(
    () => (isPlatform ? consoleEntries(menu.data ?? []) : moduleEntries(menu.data ?? [], module)),
    [menu.data, module, isPlatform],
  )
  // One without entries still leads home.
  return { isPlatform, module, menu, entries, hasMenu: isPlatform || !!module }
}
