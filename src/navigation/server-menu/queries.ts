import { useMemo } from 'react'

import { useOpens } from '@/core/rights'
import { useNavStore } from '@/navigation/state'

import { toNavMenu, withoutClosed } from './rules'
import { useSidebarMenu } from './sidebar'

/** What the user may open of the server's menu, in groups, beside the division in which the user works. */
export function useWorkspaceNavMenu() {
  const { data, isLoading, isError, refetch } = useSidebarMenu()
  const opens = useOpens()
  const activeHub = useNavStore((state) => state.activeHub)
  const setActiveHub = useNavStore((state) => state.setActiveHub)
  const menu = useMemo(() => toNavMenu(withoutClosed(data ?? [], opens)), [data, opens])
  return { menu, isLoading, isError, refetch, activeHub, setActiveHub }
}
