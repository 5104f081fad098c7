import { useQuery } from '@tanstack/react-query'

import { getServerOrigin } from '@/core/server'
import { demo } from '@/core/settings'

const demoHosts = /demo|^localhost$|^127\.0\.0\.1$/i

/** The roles of a demonstration school that anybody may take. Other schools are not even asked. */
export function useDemoProfiles() {
  const { data } = useQuery({
    queryKey: ['demo-profiles'],
    enabled: demoHosts.test(new URL(getServerOrigin()).hostname),
    queryFn: async () => {
      const { demoApi } = await import('./demoApi')
      const { is_demo_enabled, profiles } = await demoApi.getDemoProfiles(demo.tenantId)
      return is_demo_enabled && (profiles.length || demo.password) ? profiles : null
    },
  })
  return data ?? undefined
}
