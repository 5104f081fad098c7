import { useMemo } from 'react'
import { useLocation } from 'react-router'

import { isPlatformSuperAdmin } from '@/core/auth'
import { useOpens, useRoleFlags } from '@/core/rights'
import { useSidebarMenu } from '@/navigation/server-menu/queries'

import { getModuleForPath } from './appModules'
import { consoleEntries, moduleEntries } from './appSidebar'

/** The pages of the module on screen; for the platform's staff the whole console. */
export function useModuleMenu() {
  const { pathname } = useLocation()
  const { user } = useRoleFlags()
  const isPlatform = isPlatformSuperAdmin(user?.role.name, user?.tenant_id)
  const module = getModuleForPath(pathname)
  const menu = useSidebarMenu(isPlatform || !!module)
  const opens = useOpens()
  const entries = useMemo(() => {
    if (isPlatform) return consoleEntries(menu.data ?? [])
    // Whatever the server's menu holds: an entry that leads to a refusal is worse than none.
    return moduleEntries(menu.data ?? [], module).filter(({ path }) => opens(path))
  }, [menu.data, module, isPlatform, opens])
  // One without entries still leads home.
  return { isPlatform, module, menu, entries, hasMenu: isPlatform || !!module }
}
