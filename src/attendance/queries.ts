import { queryOptions } from '@tanstack/react-query'

import {
  getMyAttendance,
  getMyAttendanceStats,
  getStudentDailyRecap,
  getStudentMonthlyRecap,
  getTeacherLeaderboard,
} from './api'

/** What every recap is worked out from, besides the gate. */
export const recapMeta = { shows: ['sesi-attendance', 'permohonan-izin', 'siswa'] } as const

export const myAttendanceQuery = (tanggal: string) =>
  queryOptions({
    queryKey: ['attendance-recap', 'me', 'day', tanggal],
    queryFn: () => getMyAttendance({ tanggal }),
    meta: recapMeta,
  })

export const myAttendanceStatsQuery = (bulan: string) =>
  queryOptions({
    queryKey: ['attendance-recap', 'me', 'month', bulan],
    queryFn: () => getMyAttendanceStats({ bulan }),
    meta: recapMeta,
  })

/** The month's standings of all teachers. */
export const teacherLeaderboardQuery = () =>
  queryOptions({
    queryKey: ['guru-attendance', 'leaderboard'],
    meta: { shows: ['guru', 'sesi-attendance'] },
    queryFn: getTeacherLeaderboard,
    staleTime: 300_000,
  })

export const studentDayQuery = (siswaId: string, tanggal: string, tahunPelajaranId?: string) =>
  queryOptions({
    queryKey: ['attendance-recap', 'siswa', siswaId, 'day', tanggal, tahunPelajaranId],
    queryFn: () => getStudentDailyRecap(siswaId, tanggal, tahunPelajaranId),
    meta: recapMeta,
  })

export const studentMonthQuery = (siswaId: string, bulan: string, tahunPelajaranId?: string) =>
  queryOptions({
    queryKey: ['attendance-recap', 'siswa', siswaId, 'month', bulan, tahunPelajaranId],
    queryFn: () => getStudentMonthlyRecap(siswaId, bulan, tahunPelajaranId),
    meta: recapMeta,
  })
