import { queryOptions } from '@tanstack/react-query'

import { sesiApi } from '@/attendance/lesson/api'
import { recapMeta } from '@/attendance/queries'

import { getStudentLeaderboard } from './api'
import type { LeaderboardScope } from './rules'

export const studentLeaderboardQuery = (scope: LeaderboardScope, bulan: string) =>
  queryOptions({
    queryKey: ['attendance-recap', 'leaderboard', scope, bulan],
    queryFn: () => getStudentLeaderboard(scope, bulan),
    meta: recapMeta,
  })

export const ownLessonsQuery = (guru_id: string, tanggal: string) =>
  queryOptions({
    queryKey: ['sesi', 'own-attendance', guru_id, tanggal],
    queryFn: () => sesiApi.getSesiAbsensiList({ tanggal, guru_id, include_scheduled: true }),
    meta: { shows: ['guru-attendance'] },
  })
