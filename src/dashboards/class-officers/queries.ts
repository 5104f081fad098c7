import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { dashboardApi } from '@/dashboards/api'
import { getPetugasList } from '@/dashboards/homeroom/api'

export const officerStatsQuery = () =>
  queryOptions({
    queryKey: ['dashboard-overview', 'petugas'],
    queryFn: dashboardApi.getPetugasDashboardStats,
    refetchInterval: 60_000,
  })

export const officersQuery = (filter: { page: number; limit: number; search: string; kelas_id: string }) =>
  queryOptions({
    queryKey: ['struktur', 'petugas', 'page', filter],
    meta: { shows: ['siswa'] },
    queryFn: () => getPetugasList(filter.page, filter.limit, filter.search, filter.kelas_id),
    placeholderData: keepPreviousData,
  })
