/*
 * Builds the cached read of the desk's statistics for one school year and semester; the period is
 * part of the cache key, so each combination is kept apart.
 */
import { queryOptions } from '@tanstack/react-query'

import { chosen } from '@/core/records'
import { dashboardApi } from '@/dashboards/api'

import type { TuStats } from './rules'

export const tuStatsQuery = (period: { tahun_pelajaran_id: string; semester_id: string }) =>
  queryOptions({
    queryKey: ['office-stats', period],
    queryFn: () => dashboardApi.getTuStats<TuStats>(chosen(period)),
    meta: {
      shows: ['surat-masuk', 'surat-keluar', 'surat-keterangan', 'correspondence-mutasi', 'correspondence-bast-ijazah'],
    },
  })
