import { use, useMemo } from 'react'
import { useLocation } from 'react-router'

import { isPlatformSuperAdmin } from '@/core/auth'
import { Pages, useRoleFlags } from '@/core/rights'
import { opens, pageFinder } from '@/core/viewer'
import { useSidebarMenu } from '@/navigation/server-menu/queries'

import { getModuleForPath } from './appModules'
import { consoleEntries, moduleEntries } from './appSidebar'

/** The pages of the module on screen; for the platform's staff the whole console. */
export function useModuleMenu() {
  const { pathname } = useLocation()
  const viewer = useRoleFlags()
  const isPlatform = isPlatformSuperAdmin(viewer.user?.role.name, viewer.user?.tenant_id)
  const module = getModuleForPath(pathname)
  const menu = useSidebarMenu(isPlatform || !!module)
  const pages = use(Pages)
  const entries = useMemo(() => {
    if (isPlatform) return consoleEntries(menu.data ?? [])
    // Whatever the server's menu holds: an entry that leads to a refusal is worse than none.
    const pageAt = pageFinder(pages)
    return moduleEntries(menu.data ?? [], module).filter(({ path }) => {
      const page = pageAt(path)
      return !page || opens(page, viewer)
    })
  }, [menu.data, module, isPlatform, pages, viewer])
  // One without entries still leads home.
  return { isPlatform, module, menu, entries, hasMenu: isPlatform || !!module }
}
