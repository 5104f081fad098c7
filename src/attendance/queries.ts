import { queryOptions } from '@tanstack/react-query'

import { halfYearOf } from '@/attendance/recap/rules'
import { cache } from '@/core/cache'
import { addMonths } from '@/core/days'
import { getCurrentMonth, getTenantToday } from '@/core/time'

import {
  getMyAttendance,
  getMyAttendanceStats,
  getStudentDailyRecap,
  getStudentMonthlyRecap,
  getTeacherLeaderboard,
} from './api'
import {
  attendanceLetters,
  attendancePercent,
  computeAttendanceGamification,
  type AttendanceCounts,
  type AttendanceDay,
  type AttendanceStatus,
} from './rules'

/** What every recap is worked out from. */
export const recapMeta = {
  shows: ['gerbang', 'sesi-attendance', 'permohonan-izin', 'piket', 'absensi-pkl', 'siswa'],
} as const

/**
 * Today's is read at each look: a phone has just shown its card at the gate, or comes out of the pocket behind it, and no
 * event tells it of the tap.
 */
export const recapOfDay = (tanggal: string) => ({
  meta: recapMeta,
  staleTime: tanggal === getTenantToday() ? 0 : 60_000,
})

export const recapOfMonth = (bulan: string) => ({
  meta: { ...recapMeta, readOnWaking: bulan === getCurrentMonth() },
})

export const myAttendanceQuery = (tanggal: string) =>
  queryOptions({
    queryKey: ['attendance-recap', 'me', 'day', tanggal],
    queryFn: () => getMyAttendance({ tanggal }),
    ...recapOfDay(tanggal),
  })

export const myAttendanceStatsQuery = (bulan: string) =>
  queryOptions({
    queryKey: ['attendance-recap', 'me', 'month', bulan],
    queryFn: () => getMyAttendanceStats({ bulan }),
    ...recapOfMonth(bulan),
  })

/** The signed-in student's share of the semester so far, in percent: exams ask for that, not for a month's. */
export const mySemesterShareQuery = (bulan: string) =>
  queryOptions({
    queryKey: ['attendance-recap', 'me', 'semester', bulan],
    queryFn: async () => {
      const months = halfYearOf(bulan).filter((month) => month <= getCurrentMonth())
      const read = await Promise.all(months.map((month) => cache.fetchQuery(myAttendanceStatsQuery(month))))
      const sums = Object.keys(attendanceLetters).map((status) => [
        status,
        read.reduce((sum, month) => sum + month[status as AttendanceStatus], 0),
      ])
      return attendancePercent(Object.fromEntries(sums) as AttendanceCounts)
    },
    meta: recapMeta,
  })

const goesOn = (status: string | null) => ['HADIR', 'TERLAMBAT', 'LIBUR', 'MINGGU'].includes(status ?? '')

/** A student's days in a row, as far back as the last one missed: a streak does not end with the month. */
export const streakQuery = (siswaId = '') =>
  queryOptions({
    enabled: !!siswaId,
    queryKey: ['attendance-recap', 'siswa', siswaId, 'streak'], // without the date: a phone that wakes would read all months again
    queryFn: async () => {
      const days: AttendanceDay[] = []
      for (let n = 0; n < 24; n++) {
        const { detail } = await cache.fetchQuery(studentMonthQuery(siswaId, addMonths(getCurrentMonth(), -n)))
        days.push(...detail)
        // A month may begin with holidays; before the first one at school there is nothing.
        if ((n && !detail.length) || !detail.every(({ status }) => goesOn(status))) break
      }
      return computeAttendanceGamification(days).streak
    },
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
    ...recapOfDay(tanggal),
  })

export const studentMonthQuery = (siswaId: string, bulan: string, tahunPelajaranId?: string) =>
  queryOptions({
    queryKey: ['attendance-recap', 'siswa', siswaId, 'month', bulan, tahunPelajaranId],
    queryFn: () => getStudentMonthlyRecap(siswaId, bulan, tahunPelajaranId),
    ...recapOfMonth(bulan),
  })
