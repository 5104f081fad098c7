/*
 * Defines the cached reads of tenants, all under keys that begin with "tenants". The table's list
 * fills in contacts, while the figures, count and choices use the plain page and skip those extra
 * requests.
 */
import { keepPreviousData, queryOptions, skipToken } from '@tanstack/react-query'

import { allPages } from '@/core/lists'
import { Failure } from '@/core/request'
import { tenantApi } from '@/core/tenant'
import { dashboardApi } from '@/dashboards/api'

import { getTenantPage, withContacts, type TenantFilter } from './api'
import { tenantStats, type GrowthPoint } from './rules'

export const tenantQueries = {
  list: (filter: TenantFilter) =>
    queryOptions({
      queryKey: ['tenants', 'list', filter],
      queryFn: async () => {
        const page = await getTenantPage(filter)
        // Costs one more request for each row: a page of 20 rows makes 21. withContacts catches a
        // failed detail read, so one such school doesn't fail the whole page.
        return { ...page, rows: await Promise.all(page.rows.map(withContacts)) }
      },
      placeholderData: keepPreviousData,
    }),
  stats: () =>
    queryOptions({
      queryKey: ['tenants', 'stats'],
      queryFn: () => getTenantPage({ page: 1, limit: 1000 }).then(({ rows, total }) => tenantStats(rows, total)),
    }),
  // Only the total is wanted, so one row is asked for.
  count: () =>
    queryOptions({ queryKey: ['tenants', 'count'], queryFn: async () => (await getTenantPage({ limit: 1 })).total }),
  growth: () =>
    queryOptions({
      queryKey: ['tenants', 'growth'],
      queryFn: () => dashboardApi.getRecentTenantRegistrations<GrowthPoint>(12),
    }),
  choices: () =>
    queryOptions({
      queryKey: ['tenants', 'choices'],
      queryFn: () => allPages(getTenantPage, 100),
    }),
  /** For forms, which must begin with what is stored now. */
  detail: (id?: string) =>
    queryOptions({
      queryKey: ['tenants', 'detail', id],
      queryFn: id ? () => readTenant(id) : skipToken,
      meta: { shows: ['sekolah', 'my-tenant'] },
      staleTime: 0,
    }),
}

async function readTenant(id: string) {
  const { data } = await tenantApi.getTenantById(id)
  // Throwing puts the query in its error state, so a form never begins from a missing record.
  if (!data) throw new Failure('Data tenant tidak ditemukan.')
  return data
}
