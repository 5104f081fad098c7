/*
 * Pairs each read of the meetings API with its cache key.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { rapatApi } from './api'
import type { RapatFilter, RapatLink } from './rules'

/**
 * Keys match by prefix, so invalidating "all" reaches the lists, details, active meeting and
 * minutes, and the public link's query as well.
 */
export const rapatQueryKeys = {
  all: ['rapat-global'] as const,
  list: (filter: RapatFilter) => ['rapat-global', 'list', filter] as const,
  detail: (id: string) => ['rapat-global', 'detail', id] as const,
  active: () => ['rapat-global', 'active'] as const,
  beritaAcara: (id: string) => ['rapat-global', 'berita-acara', id] as const,
}

export const rapatQueries = {
  list: (filter: RapatFilter) =>
    queryOptions({
      queryKey: rapatQueryKeys.list(filter),
      queryFn: () => rapatApi.listRapat(filter),
      placeholderData: keepPreviousData,
    }),
  // A staleTime of 0 makes each newly opened dialog fetch again, even when the cache already holds
  // the meeting.
  detail: (id: string) =>
    queryOptions({ queryKey: rapatQueryKeys.detail(id), queryFn: () => rapatApi.getRapatDetail(id), staleTime: 0 }),
  active: () => queryOptions({ queryKey: rapatQueryKeys.active(), queryFn: () => rapatApi.getActiveMeeting() }),
  byLink: (link: RapatLink) =>
    queryOptions({ queryKey: ['rapat-global', 'public', link], queryFn: () => rapatApi.verifySession(link) }),
}
