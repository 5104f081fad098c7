import { queryOptions } from '@tanstack/react-query'

import { useCurrentTenant } from '@/core/auth'
import { useLiveQuery } from '@/core/live'
import { rememberedSystemConfig } from '@/core/systemConfig'
import { tenantApi } from '@/core/tenant'

import { checkGerbangSchoolDay, findGateCandidates } from './api'
import { gateConfigOf } from './rules'

export { useGerbangModeAndRole } from './modeAndRole'
export { gatePace, useGateCounts, usePendingSiswaData } from './pendingSiswa'

const HALF_AN_HOUR = 1_800_000

/** The school's gate hours. They may change while a terminal stands open: on some days everybody goes home early. */
export function useGateConfig() {
  const { tenantId } = useCurrentTenant()
  return useLiveQuery({
    queryKey: ['tenant-config-gate', tenantId],
    queryFn: async () => {
      const { data } = await tenantApi.getTenantById(tenantId)
      return data ? gateConfigOf(data, rememberedSystemConfig()?.default_late_threshold) : null
    },
    meta: { shows: ['sekolah'] },
    enabled: !!tenantId,
    staleTime: 300_000,
    refetchInterval: HALF_AN_HOUR,
  })
}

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
