/*
 * Describes how the school's structure and the job descriptions are read and cached. Each group's
 * keys begin with its `all` key, so that key matches the whole group at once.
 */
import { queryOptions } from '@tanstack/react-query'

import { jobdeskApi, strukturApi, type StrukturFilter } from './api'

/**
 * Five minutes, in milliseconds.
 */
const staleTime = 300_000

export const strukturQueries = {
  all: ['struktur'],
  // The filter is part of the key, so each filter has its own cache entry.
  units: (filter: StrukturFilter = {}) =>
    queryOptions({
      queryKey: ['struktur', 'units', filter],
      queryFn: () => strukturApi.getStrukturOrganisasi(filter),
      staleTime,
    }),
  /** As it stands in one school year. */
  tree: (tahun_pelajaran_id?: string) =>
    queryOptions({
      queryKey: ['struktur', 'tree', tahun_pelajaran_id],
      queryFn: () => strukturApi.getStrukturOrganisasiTree({ tahun_pelajaran_id }),
      staleTime,
    }),
}

export const jobdeskQueries = {
  all: ['jobdesk'],
  mine: () => queryOptions({ queryKey: ['jobdesk', 'my'], queryFn: jobdeskApi.getMyJobdesk }),
  // The tenant in the key keeps the lists of different schools apart.
  roles: (tenantId?: string) =>
    queryOptions({ queryKey: ['jobdesk', 'roles', tenantId], queryFn: () => jobdeskApi.getJobdeskRoles(tenantId) }),
  positions: (tenantId?: string) =>
    queryOptions({
      queryKey: ['jobdesk', 'positions', tenantId],
      queryFn: () => jobdeskApi.getJobdeskPositions(tenantId),
    }),
}
