import { queryOptions, skipToken } from '@tanstack/react-query'

import { sesiApi } from './api'

/** Who is in a lesson. */
export const sesiAttendanceQuery = (sesiId?: string) =>
  queryOptions({
    queryKey: ['sesi-attendance', sesiId],
    queryFn: sesiId ? () => sesiApi.getSesiAttendanceDetail(sesiId) : skipToken,
    staleTime: 10_000,
  })

/** One lesson, for whoever has only its id. */
export const sesiQuery = (sesiId?: string) =>
  queryOptions({
    queryKey: ['sesi', 'detail', sesiId],
    queryFn: sesiId ? () => sesiApi.getSesi(sesiId) : skipToken,
    staleTime: 0,
  })
