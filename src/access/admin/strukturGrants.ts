/*
 * Reads the active posts together with the rights of each, and finds the school name to show
 * beside a post. The posts come first through the query client, then one request per post fetches
 * its rights.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'
import { useCallback } from 'react'

import { strukturApi } from '@/academic/organisation/api'
import { strukturQueries } from '@/academic/organisation/queries'
import type { StrukturUnit } from '@/academic/organisation/rules'
import { useAuth } from '@/core/auth'

import { tenantOptionsQuery } from './queries'

/** A post with what its holders may do. Unknown where that could not be read. */
export type StrukturGrants = StrukturUnit & { permissions?: string[] }

/**
 * Without a school at its end, this prefix matches the cached grants of every `tenant_id`.
 */
export const strukturGrantsKey = ['struktur', 'grants'] as const

export const strukturGrantsQuery = (tenant_id?: string) =>
  queryOptions({
    queryKey: [...strukturGrantsKey, tenant_id],
    queryFn: async ({ client }): Promise<StrukturGrants[]> => {
      const units = await client.fetchQuery(strukturQueries.units({ is_active: true, tenant_id }))
      // `allSettled` keeps one failed read from losing the whole list. Results stay in the order
      // of `units`, so the index pairs them below.
      const grants = await Promise.allSettled(
        units.map((unit) => strukturApi.getUnitPermissions(unit.id, unit.tenant_id ?? undefined)),
      )
      return units.map((unit, i) => {
        const read = grants[i]!
        return read.status === 'fulfilled' ? { ...unit, permissions: read.value } : unit
      })
    },
  })

/** Names a post's school while those of several are shown together. */
export function useSchoolOf(tenantId?: string) {
  const { isSuperAdmin } = useAuth()
  const { data } = useQuery({ ...tenantOptionsQuery(), enabled: isSuperAdmin && !tenantId })
  // Gives undefined once a school is chosen, or while the schools are not loaded.
  return useCallback(
    ({ tenant_id }: StrukturUnit) => (tenantId ? undefined : data?.find(({ id }) => id === tenant_id)?.name),
    [data, tenantId],
  )
}
