/*
 * Describes how the organisation chart, its holders and the duties of posts are fetched and under
 * which keys they are cached. Most of it passes straight through to the API, but `holders`
 * combines several cached results: the chart of the chosen year, the list of school years and, for
 * a year ahead, today's chart. Without a year it shares its key with `tree`, so both must go on
 * fetching the same thing.
 */
import { queryOptions } from '@tanstack/react-query'

import { tahunPelajaranQueries } from '@/academic/periods/queries'
import { cache } from '@/core/cache'

import { jobdeskApi, strukturApi, type StrukturFilter } from './api'
import { withThoseGoingOn } from './rules'

/**
 * Five minutes, in milliseconds.
 */
const staleTime = 300_000
const meta = { shows: ['semester', 'jurusan', 'kelas', 'guru', 'siswa'] } as const

export const strukturQueries = {
  units: (filter: StrukturFilter = {}) =>
    queryOptions({
      queryKey: ['struktur', 'units', filter],
      meta,
      queryFn: () => strukturApi.getStrukturOrganisasi(filter),
      staleTime,
    }),
  /** Who holds the posts today. Those of another year stand in its tree. */
  posts: (otherYearId?: string) =>
    queryOptions({
      queryKey: ['struktur', 'posts', otherYearId],
      meta,
      // For another year the answer is an empty list, without a request.
      queryFn: async () => (otherYearId ? [] : strukturApi.getStrukturOrganisasi({ is_active: true })),
      staleTime,
    }),
  /** As it stands in one school year. */
  tree: (tahun_pelajaran_id?: string) =>
    queryOptions({
      queryKey: ['struktur', 'tree', tahun_pelajaran_id],
      meta,
      queryFn: () => strukturApi.getStrukturOrganisasiTree({ tahun_pelajaran_id }),
      staleTime,
    }),
  /** Who signs as the holder of a post: in a year to come that may still be today's. */
  holders: (yearId?: string) =>
    queryOptions({
      queryKey: ['struktur', yearId ? 'holders' : 'tree', yearId],
      meta,
      queryFn: async () => {
        if (!yearId) return strukturApi.getStrukturOrganisasiTree()
        // Not awaited yet, so the chart and the school years load side by side.
        const chart = cache.fetchQuery(strukturQueries.tree(yearId))
        const years = await cache.fetchQuery(tahunPelajaranQueries.whole())
        const [year, active] = [years.find(({ id }) => id === yearId), years.find((one) => one.is_active)]
        // If either year is not found, the chart is returned as it is, without today's holders.
        const isAhead = !!year && !!active && year.tahun > active.tahun
        return isAhead ? withThoseGoingOn(await chart, await cache.fetchQuery(strukturQueries.tree())) : chart
      },
      staleTime,
    }),
}

export const jobdeskQueries = {
  mine: () =>
    queryOptions({ queryKey: ['jobdesk', 'my'], meta: { shows: ['struktur'] }, queryFn: jobdeskApi.getMyJobdesk }),
  roles: (tenantId?: string) =>
    queryOptions({
      queryKey: ['jobdesk', 'roles', tenantId],
      meta: { shows: ['struktur'] },
      queryFn: () => jobdeskApi.getJobdeskRoles(tenantId),
    }),
  positions: (tenantId?: string) =>
    queryOptions({
      queryKey: ['jobdesk', 'positions', tenantId],
      meta: { shows: ['struktur'] },
      queryFn: () => jobdeskApi.getJobdeskPositions(tenantId),
    }),
}
