import { queryOptions, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'

import { useOpens } from '@/core/rights'
import { useAuthStore } from '@/core/session'
import { useNavStore } from '@/navigation/state'

import { fetchSidebarMenu } from './api'
import { toNavMenu, withoutClosed } from './rules'

/** The menu that the server grants to the signed-in user. */
export const sidebarMenuQuery = () =>
  queryOptions({
    queryKey: ['menus', 'sidebar'],
    queryFn: fetchSidebarMenu,
    staleTime: 300_000,
  })

/** The frame and its side menu ask together. One that comes later shows the same failure, and the same way to try again. */
export function useSidebarMenu(isWanted = true) {
  const enabled = useAuthStore((session) => !!session.token) && isWanted
  return useQuery({ ...sidebarMenuQuery(), enabled, retryOnMount: false })
}

/** What the user may open of the same menu, in groups, beside the division in which the user works. */
export function useWorkspaceNavMenu() {
  const { data, isLoading, isError, refetch } = useSidebarMenu()
  const opens = useOpens()
  const activeHub = useNavStore((state) => state.activeHub)
  const setActiveHub = useNavStore((state) => state.setActiveHub)
  const menu = useMemo(() => toNavMenu(withoutClosed(data ?? [], opens)), [data, opens])
  return { menu, isLoading, isError, refetch, activeHub, setActiveHub }
}
