import { queryOptions, useQuery } from '@tanstack/react-query'

import { useAuthStore } from '@/core/session'

import { fetchSidebarMenu } from './api'

/** The menu that the server grants to the signed-in user. */
const sidebarMenuQuery = () =>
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
