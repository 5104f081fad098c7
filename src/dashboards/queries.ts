import { queryOptions } from '@tanstack/react-query'

import type { AttendanceChartData } from '@/attendance/monitoring/rules'
import { addDays } from '@/core/days'
import { getTenantToday } from '@/core/time'

import { dashboardApi } from './api'
import { shareOf } from './rules'

/** What the duties below count. */
const duties = [
  'sesi',
  'attendance-recap',
  'permohonan-izin',
  'jadwal-ujian',
  'absensi-pkl',
  'penempatan-pkl',
  'pembina-upacara',
  'sarpras-loans',
] as const

/** The signed-in teacher's open duties. */
export const actionHubQuery = () =>
  queryOptions({
    queryKey: ['action-hub'],
    meta: { shows: duties, readOnWaking: true },
    queryFn: dashboardApi.getMyActionHub,
  })

/** The staff office's figures. */
export const kepegawaianStatsQuery = () =>
  queryOptions({
    queryKey: ['kepegawaian-stats'],
    meta: { shows: ['semester', 'guru', 'guru-docs', 'guru-izin', 'guru-mapel', 'struktur'] },
    queryFn: () => dashboardApi.getKepegawaianStats(),
  })

const ofTheDay = { shows: ['siswa', 'guru', 'sesi', 'gerbang', 'attendance-recap'] } as const

/** The whole school's attendance today. */
export const overviewQuery = () =>
  queryOptions({
    queryKey: ['dashboard-overview', 'day'],
    meta: ofTheDay,
    queryFn: () => dashboardApi.getDashboardOverview(),
    refetchInterval: 60_000,
  })

const LONGEST_HOLIDAY = 30

/**
 * In percent of everybody. On a Saturday or in the holidays a club or the interns may be at work: that is no school day,
 * though by the school's own share all who were expected may be there.
 */
const FEWEST_PRESENT = 25

/** The last school day before today. */
export const lastSchoolDayQuery = () =>
  queryOptions({
    queryKey: ['dashboard-overview', 'last-school-day', getTenantToday()],
    queryFn: async () => {
      for (let n = 1; n <= LONGEST_HOLIDAY; n++) {
        const date = addDays(getTenantToday(), -n)
        const figures = await dashboardApi.getDashboardOverview(date)
        const present = Math.max(
          shareOf(figures.siswa_hadir, figures.total_siswa) ?? 0,
          shareOf(figures.guru_hadir, figures.total_guru) ?? 0,
        )
        if (present >= FEWEST_PRESENT) return { date, figures }
      }
      return null
    },
    staleTime: Infinity,
  })

/** A month's attendance, day by day: this one's, unless another is named. */
export const attendanceSeriesQuery = (whose: 'siswa' | 'guru', month?: string) =>
  queryOptions({
    queryKey: ['dashboard-overview', 'series', whose, month],
    queryFn: () =>
      whose === 'siswa'
        ? dashboardApi.getAttendanceChart<AttendanceChartData>(month)
        : dashboardApi.getTeacherAttendanceChart<AttendanceChartData>(month),
    staleTime: 300_000,
    refetchInterval: month ? false : 300_000,
  })
