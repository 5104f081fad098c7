import { queryOptions } from '@tanstack/react-query'

import { sesiApi } from '@/attendance/lesson/api'
import { normalizeKbmSession } from '@/attendance/lesson/rules'

import { waitingSessions } from './rules'

/** Lessons become due by the clock, which no event announces. */
export const waitingSessionsQuery = (tanggal: string) =>
  queryOptions({
    queryKey: ['sesi', 'piket', tanggal],
    queryFn: async () => {
      const sessions = await sesiApi.getSesiAbsensiList({ tanggal, include_scheduled: true, limit: 500 })
      return waitingSessions(sessions.map(normalizeKbmSession))
    },
    refetchInterval: 60_000,
  })
