/*
 * Describes the cached request for the programme head's figures, keyed by the filter so that each
 * combination of major, year and semester has its own entry.
 */
import { queryOptions } from '@tanstack/react-query'

import { chosen } from '@/core/records'
import { dashboardApi } from '@/dashboards/api'

import type { KaprogStats } from './rules'

export const kaprogStatsQuery = (
  filter: Partial<Record<'jurusan_id' | 'tahun_pelajaran_id' | 'semester_id', string>>,
) =>
  queryOptions({
    queryKey: ['kaprog-stats', filter],
    meta: {
      shows: [
        'penempatan-pkl',
        'deskripsi-tp',
        'violation',
        'siswa',
        'sarpras-assets',
        'sarpras-loans',
        'attendance-recap',
      ],
    },
    // Only the request passes through chosen; the key holds the filter as given.
    queryFn: () => dashboardApi.getKaprogStats<KaprogStats>(chosen(filter)),
    // Who is in class changes all day, and the desk stays open.
    refetchInterval: 60_000,
  })
