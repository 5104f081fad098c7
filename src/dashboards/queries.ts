import { queryOptions } from '@tanstack/react-query'

import type { AttendanceChartData } from '@/attendance/monitoring/rules'

import { dashboardApi } from './api'

/** The signed-in teacher's open duties. */
export const actionHubQuery = () =>
  queryOptions({ queryKey: ['action-hub'], meta: { shows: ['sesi'] }, queryFn: dashboardApi.getMyActionHub })

/** The staff office's figures. */
export const kepegawaianStatsQuery = () =>
  queryOptions({
    queryKey: ['kepegawaian-stats'],
    meta: { shows: ['guru', 'guru-docs'] },
    queryFn: () => dashboardApi.getKepegawaianStats(),
  })

const ofTheDay = { shows: ['siswa', 'guru', 'sesi', 'attendance-recap'] } as const

/** The whole school's attendance, today or on another day. */
export const overviewQuery = (tanggal?: string) =>
  queryOptions({
    queryKey: ['dashboard-overview', 'day', tanggal],
    meta: ofTheDay,
    queryFn: () => dashboardApi.getDashboardOverview(tanggal),
  })

/** This month's attendance, day by day. */
export const attendanceSeriesQuery = (whose: 'siswa' | 'guru') =>
  queryOptions({
    queryKey: ['dashboard-overview', 'series', whose],
    queryFn: () =>
      whose === 'siswa'
        ? dashboardApi.getAttendanceChart<AttendanceChartData>()
        : dashboardApi.getTeacherAttendanceChart<AttendanceChartData>(),
    staleTime: 300_000,
  })
