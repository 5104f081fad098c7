import { queryOptions, skipToken, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'

import { myTenantQuery, tenantApi } from '@/core/tenant'
import { getTenantToday } from '@/core/time'

import { jadwalApi, type JadwalFilter, type MyJadwalFilter } from './api'
import { isInWeek, lessonHoursOf, type JadwalKegiatan } from './rules'

const meta = { shows: ['kelas', 'mapel', 'guru', 'guru-mapel'] } as const

export const jadwalQueries = {
  list: (filter: JadwalFilter = {}) =>
    queryOptions({ queryKey: ['jadwal-kbm', filter], meta, queryFn: () => jadwalApi.getJadwalKBM(filter) }),
  /** The lessons of the signed-in teacher, or of the signed-in student's class. */
  my: (filter: MyJadwalFilter = {}) =>
    queryOptions({ queryKey: ['jadwal-kbm', 'my', filter], meta, queryFn: () => jadwalApi.getMyJadwalKBM(filter) }),
  /** The active activities; with `{}`, all. */
  kegiatan: ({ aktif }: { aktif?: boolean } = { aktif: true }) =>
    queryOptions({
      queryKey: ['jadwal-kegiatan', 'list', aktif],
      queryFn: () => jadwalApi.getJadwalKegiatan({ aktif }),
      staleTime: 300_000,
    }),
  policySummary: () =>
    queryOptions({
      queryKey: ['jadwal-kegiatan', 'policy-summary'],
      meta: { shows: ['struktur'] },
      queryFn: jadwalApi.getJadwalKegiatanPolicySummary,
      staleTime: 30_000,
    }),
}

/** The school's whole record, as those read it who change or print it. */
export const schoolRecordQuery = (id: string | null | undefined) =>
  queryOptions({
    queryKey: ['my-tenant', id],
    meta: { shows: ['sekolah'] },
    queryFn: id ? async () => (await tenantApi.getTenantById(id)).data : skipToken,
  })

/** The school's lesson hours: `null` where it has set none. */
export const useLessonHours = () => useQuery({ ...myTenantQuery(), select: lessonHoursOf })

const none: JadwalKegiatan[] = []

/** `pembiasaanList` holds the activities of every category that are held now or later. */
export function useJadwalKegiatan(params: { aktif?: boolean } = {}) {
  const query = useQuery(jadwalQueries.kegiatan(params))
  const rawList = query.data ?? none
  const today = getTenantToday()
  const pembiasaanList = useMemo(() => rawList.filter((one) => isInWeek(one, today)), [rawList, today])
  const { data, isLoading, isError, refetch } = query
  return { data, rawList, pembiasaanList, isLoading, isError, refetch, query }
}
