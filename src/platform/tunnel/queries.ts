/*
 * Pairs the tunnel reads with cache keys and freshness rules for React Query.
 */
import { queryOptions } from '@tanstack/react-query'

import { tunnelApi } from './api'

export const tunnelQueries = {
  list: () =>
    queryOptions({ queryKey: ['tamsu-tunnels'], queryFn: tunnelApi.list, staleTime: 0, refetchInterval: 30_000 }),
  // React Query takes undefined data for an error, so a missing answer becomes an empty object.
  system: () => queryOptions({ queryKey: ['tamsu-system'], queryFn: async () => (await tunnelApi.info()).data ?? {} }),
  telemetry: (id: string) =>
    queryOptions({
      queryKey: ['tamsu-checks', 'telemetry', id],
      queryFn: async () => (await tunnelApi.getTelemetry(id)).data ?? {},
      retry: false,
      gcTime: 0,
    }),
  diagnosis: (id: string) =>
    queryOptions({
      queryKey: ['tamsu-checks', 'diagnosis', id],
      // No retry, and a result is dropped once nothing shows it, so reopening a check runs it
      // anew.
      queryFn: () => tunnelApi.diagnose(id),
      retry: false,
      gcTime: 0,
    }),
  customDomain: () =>
    queryOptions({
      queryKey: ['tamsu-domain'],
      queryFn: async () => (await tunnelApi.getCustomDomainStatus()).data ?? {},
    }),
}
