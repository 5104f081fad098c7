/*
 * Builds the query options for the month and the day read. Both keys begin with
 * 'attendance-recap', so invalidating that prefix reaches both, while student and period keep the
 * cached answers apart.
 */
import { queryOptions } from '@tanstack/react-query'

import { recapOfDay, recapOfMonth } from '@/attendance/queries'

import { readTrackingDay, readTrackingMonth } from './api'

export const trackingMonthQuery = (siswaId: string, bulan: string) =>
  queryOptions({
    queryKey: ['attendance-recap', 'tracking', siswaId, bulan],
    queryFn: () => readTrackingMonth(siswaId, bulan),
    ...recapOfMonth(bulan),
  })

export const trackingDayQuery = (siswaId: string, tanggal: string) =>
  queryOptions({
    queryKey: ['attendance-recap', 'tracking-day', siswaId, tanggal],
    queryFn: () => readTrackingDay(siswaId, tanggal),
    ...recapOfDay(tanggal),
  })
