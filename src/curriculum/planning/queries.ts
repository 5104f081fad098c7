/*
 * Pairs each read of flows and templates with its cache key, which holds the arguments, so
 * different filters are cached apart.
 */
import { queryOptions } from '@tanstack/react-query'

import { getAtpForSession, getAtpList, getAtpTemplates } from './api'
import type { AtpFilter } from './rules'

export const atpQueries = {
  list: (filter: AtpFilter) => queryOptions({ queryKey: ['atp', 'list', filter], queryFn: () => getAtpList(filter) }),
  forSession: (id?: string) => queryOptions({ queryKey: ['atp', 'session', id], queryFn: () => getAtpForSession(id) }),
  // Templates count as fresh for five minutes and stay cached for fifteen after their last use.
  templates: (fase: string, search: string) =>
    queryOptions({
      queryKey: ['atp-template', fase, search],
      queryFn: () => getAtpTemplates({ fase, search }),
      staleTime: 300_000,
      gcTime: 900_000,
    }),
}
