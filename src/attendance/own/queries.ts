/*
 * Describes what the attendance pages read, for use with useQuery: student standings, a student's
 * violations and a teacher's lessons. Each key holds all arguments of its fetch, so another month,
 * person or day gets its own cache entry.
 */
import { queryOptions, skipToken } from '@tanstack/react-query'

import { sesiApi } from '@/attendance/lesson/api'
import { recapMeta } from '@/attendance/queries'
import { getPelanggaranOf } from '@/student-affairs/violations/api'

import { getStudentLeaderboard } from './api'
import type { LeaderboardScope } from './rules'

export const studentLeaderboardQuery = (scope: LeaderboardScope, bulan: string) =>
  queryOptions({
    queryKey: ['attendance-recap', 'leaderboard', scope, bulan],
    queryFn: () => getStudentLeaderboard(scope, bulan),
    meta: recapMeta,
  })

/** The student's violations on record, of all time. */
export const ownViolationsQuery = (siswaId?: string) =>
  queryOptions({
    queryKey: ['violation', 'own', siswaId],
    queryFn: siswaId
      ? async () => {
          // Two records of 5 and 10 poin give jumlah 2 and poin 15; no records give zero for both,
          // thanks to the sum's start value.
          const records = await getPelanggaranOf(siswaId)
          return { jumlah: records.length, poin: records.reduce((sum, { poin }) => sum + poin, 0) }
        }
      : skipToken,
  })

export const ownLessonsQuery = (guru_id: string, tanggal: string) =>
  queryOptions({
    queryKey: ['sesi', 'own-attendance', guru_id, tanggal],
    queryFn: () => sesiApi.getSesiAbsensiList({ tanggal, guru_id, include_scheduled: true }),
    meta: { shows: ['guru-attendance'] },
    staleTime: 0, // the teacher may have tapped at the classroom's door since
  })
