/*
 * Holds the cached reads for this folder: the attendance figures, polled once a minute, and the
 * paged list of officers. The list fills in missing student names before it is cached, so its
 * readers need not do so.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { cache } from '@/core/cache'
import { orNone } from '@/core/request'
import { dashboardApi } from '@/dashboards/api'
import { getPetugasList } from '@/dashboards/homeroom/api'
import { siswaQueries } from '@/students/queries'

export const officerStatsQuery = () =>
  queryOptions({
    queryKey: ['dashboard-overview', 'petugas'],
    queryFn: dashboardApi.getPetugasDashboardStats,
    refetchInterval: 60_000,
  })

type Filter = { page: number; limit: number; search: string; kelas_id: string }

/** An officer may be told by his id alone. */
async function readOfficers({ page, limit, search, kelas_id }: Filter) {
  // An empty page also passes `every`, so the whole student list is fetched only when some row
  // lacks a name.
  const list = await getPetugasList(page, limit, search, kelas_id)
  if (list.rows.every(({ Siswa }) => Siswa?.nama_siswa)) return list
  const students = await cache.fetchQuery(siswaQueries.whole()).catch(orNone)
  // Named rows stay as they are. An id that matches no student leaves `Siswa` undefined, which the
  // list shows as '-'.
  const rows = list.rows.map((row) =>
    row.Siswa?.nama_siswa ? row : { ...row, Siswa: students.find(({ id }) => id === row.siswa_id) },
  )
  return { ...list, rows }
}

export const officersQuery = (filter: Filter) =>
  queryOptions({
    queryKey: ['struktur', 'petugas', 'page', filter],
    meta: { shows: ['siswa'] },
    queryFn: () => readOfficers(filter),
    placeholderData: keepPreviousData,
  })
