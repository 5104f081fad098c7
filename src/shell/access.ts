/*
 * Finds out by which route the school's server is reached and how long one request takes, and
 * repeats this every minute while the query is in use.
 */
import { queryOptions } from '@tanstack/react-query'

import { apiClient } from '@/core/client'

type TenantInfo = { access_route?: string; access_label?: string; name?: string }

/** Asks for the shortest answer that there is, and takes the time. */
async function fetchTenantAccessInfo() {
  const start = performance.now()
  const { data, headers } = await apiClient.get<TenantInfo>('/auth/tenant-info')
  // Taken directly after the answer, before anything else is worked out; 41.6 ms becomes 42.
  const latencyMs = Math.round(performance.now() - start)
  const { access_route, access_label, name } = data.data
  // Whatever is not exactly 'TUNNEL', a missing value included, counts as 'LOCAL'.
  const route = access_route === 'TUNNEL' ? 'TUNNEL' : 'LOCAL'
  return {
    route,
    label: access_label || (route === 'TUNNEL' ? 'Tunnel' : 'Lokal'),
    name,
    latencyMs,
    backendNode: headers.get('x-backend-node') ?? undefined,
  } as const
}

export const tenantAccessQuery = queryOptions({
  queryKey: ['tenant-access-info'],
  queryFn: fetchTenantAccessInfo,
  staleTime: 0,
  gcTime: 300_000,
  refetchInterval: 60_000,
})
