import { queryOptions } from '@tanstack/react-query'

import { getTeacherLeaderboard } from './api'

/** The month's standings of all teachers. */
export const teacherLeaderboardQuery = () =>
  queryOptions({
    queryKey: ['teacher-discipline-leaderboard-modal'],
    queryFn: getTeacherLeaderboard,
    staleTime: 300_000,
  })
