import { queryOptions } from '@tanstack/react-query'

import { inOnePage, readAll } from '@/core/narrowing'

import { getAtpForSession, getAtpList, getAtpTemplates } from './api'
import type { AtpFilter } from './rules'

const flows = inOnePage(getAtpList)

/** Those asked for, on any server: what is edited here must be the teacher's own. */
export const readFlows = (filter: AtpFilter) => readAll(flows, filter)

export const atpQueries = {
  list: (filter: AtpFilter) => queryOptions({ queryKey: ['atp', 'list', filter], queryFn: () => readFlows(filter) }),
  forSession: (id?: string) => queryOptions({ queryKey: ['atp', 'session', id], queryFn: () => getAtpForSession(id) }),
  templates: (fase: string, search: string) =>
    queryOptions({
      queryKey: ['atp-template', fase, search],
      queryFn: () => getAtpTemplates({ fase, search }),
      staleTime: 300_000,
      gcTime: 900_000,
    }),
}
