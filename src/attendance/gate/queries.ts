import { queryOptions, useQuery } from '@tanstack/react-query'

import { useCurrentTenant } from '@/core/auth'
import { rememberedSystemConfig } from '@/core/systemConfig'
import { tenantApi } from '@/core/tenant'

import { checkGerbangSchoolDay, findGateCandidates } from './api'
import { gateConfigOf } from './rules'

export { useGerbangModeAndRole } from './modeAndRole'
export { gatePace, useGateCounts, usePendingSiswaData } from './pendingSiswa'

/** The school's gate hours. */
export function useGateConfig() {
  const { tenantId } = useCurrentTenant()
  return useQuery({
    queryKey: ['tenant-config-gate', tenantId],
    queryFn: async () => {
      const { data } = await tenantApi.getTenantById(tenantId)
      return data ? gateConfigOf(data, rememberedSystemConfig()?.default_late_threshold) : null
    },
    enabled: !!tenantId,
    staleTime: 300_000,
  })
}

const HALF_AN_HOUR = 1_800_000

/** Whether there is school today. A terminal may stand open for days. */
export const schoolDayQuery = (today: string) =>
  queryOptions({
    queryKey: ['gerbang-school-day-check', today],
    queryFn: checkGerbangSchoolDay,
    staleTime: HALF_AN_HOUR,
    refetchInterval: HALF_AN_HOUR,
  })

/** Whom a part of a name or number finds. */
export const gateCandidatesQuery = (search: string) =>
  queryOptions({
    queryKey: ['person-search', 'gerbang', search],
    meta: { shows: ['siswa', 'guru'] },
    queryFn: () => findGateCandidates(search),
    enabled: search.length >= 2,
  })
