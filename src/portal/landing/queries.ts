import { useQuery } from '@tanstack/react-query'

import { signinApi } from '@/access/signin/api'
import { fetchActiveSystemConfig } from '@/core/systemConfig'
import { visitorCache } from '@/portal/state'

/** The name and colours of whoever the page's host belongs to. */
export const usePublicConfig = () =>
  useQuery(
    {
      queryKey: ['system-config', 'active', 'public'],
      queryFn: fetchActiveSystemConfig,
      staleTime: 600_000,
      gcTime: 600_000,
      retry: 1,
    },
    visitorCache,
  )

/** Whether this server serves one school alone. A failure counts as no. */
export const useSingleSchool = () =>
  useQuery(
    {
      queryKey: ['registration-preset'],
      queryFn: async () => (await signinApi.getRegistrationPreset()).data?.is_single_tenant === true,
      // The bar mounts once the page has its answer. Asking again then would put the page back to waiting.
      staleTime: Infinity,
      retryOnMount: false,
    },
    visitorCache,
  )
