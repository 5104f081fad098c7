/*
 * Query options for teacher leave and for the day's waiting lessons. A filter, period or date is
 * part of its key, so each distinct value has its own cache entry. The first key parts,
 * 'guru-izin' and 'sesi', are the same names that the writes hand to useWrite.
 */
import { queryOptions, skipToken } from '@tanstack/react-query'

import { readLessons } from '@/attendance/lesson/queries'

import { guruIzinApi, type LeaveFilter, type LeavePeriod } from './api'
import { waitingSessions } from './rules'

export const guruIzinQueries = {
  list: (filter: LeaveFilter = {}) =>
    queryOptions({ queryKey: ['guru-izin', 'list', filter], queryFn: () => guruIzinApi.getAll(filter) }),
  mine: () => queryOptions({ queryKey: ['guru-izin', 'me'], queryFn: () => guruIzinApi.getMyList() }),
  // Without a period, skipToken keeps the query from running at all.
  impact: (period?: LeavePeriod) =>
    queryOptions({
      queryKey: ['guru-izin', 'impact', period],
      queryFn: period ? () => guruIzinApi.previewImpact(period) : skipToken,
    }),
  substitutes: (period: LeavePeriod) =>
    queryOptions({
      queryKey: ['guru-izin', 'substitutes', period],
      queryFn: () => guruIzinApi.getInvalRecommendations(period),
    }),
}

/** Lessons become due by the clock, which no event announces. */
export const waitingSessionsQuery = (tanggal: string) =>
  queryOptions({
    queryKey: ['sesi', 'piket', tanggal],
    // Filtered and ranked before caching, so readers of this key get the finished list, not the
    // raw lessons.
    queryFn: async () => waitingSessions(await readLessons({ tanggal, include_scheduled: true, limit: 500 })),
    refetchInterval: 60_000,
  })
