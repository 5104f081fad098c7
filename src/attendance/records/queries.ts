import { queryOptions } from '@tanstack/react-query'

import { getTeacherLeaderboard } from './api'

/** The month's standings of all teachers. */
export const teacherLeaderboardQuery = () =>
  queryOptions({
    queryKey: ['guru-attendance', 'leaderboard'],
    meta: { shows: ['guru', 'sesi-attendance'] },
    queryFn: getTeacherLeaderboard,
    staleTime: 300_000,
  })
