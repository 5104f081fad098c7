import { useMemo } from 'react'

import { useOpens } from '@/core/rights'

import { consoleEntries, moduleEntries } from './appSidebar'
import { useModule } from './useModule'

/** The pages of the module on screen; for the platform's staff the whole console. */
export function useModuleMenu() {
  const { isPlatform, module, menu } = useModule()
  const opens = useOpens()
  const entries = useMemo(() => {
    if (isPlatform) return consoleEntries(menu.data ?? [])
    // Whatever the server's menu holds: an entry that leads to a refusal is worse than none.
    return moduleEntries(menu.data ?? [], module).filter(({ path }) => opens(path))
  }, [menu.data, module, isPlatform, opens])
  return { isPlatform, module, menu, entries }
}
