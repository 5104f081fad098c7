/*
 * Pairs each read of the portal with its cache key.
 */
import { queryOptions } from '@tanstack/react-query'

import { coopQueryKeys } from '@/cooperative/rules'

import { announcementApi, ticketApi, type TicketScope } from './api'

/** The latest first. */
export const announcementsQuery = () =>
  queryOptions({ queryKey: coopQueryKeys.announcements, queryFn: announcementApi.list })

export const ticketQueries = {
  // The scope is part of the key, so the own and the managed list never overwrite each other in
  // the cache.
  list: (scope: TicketScope) =>
    queryOptions({ queryKey: coopQueryKeys.ticketsList(scope), queryFn: () => ticketApi.list(scope) }),
  // Stale at once, so reopening a conversation fetches it again.
  detail: (id: string) =>
    queryOptions({ queryKey: coopQueryKeys.ticketDetail(id), queryFn: () => ticketApi.get(id), staleTime: 0 }),
}
