import { queryOptions } from '@tanstack/react-query'

import { recapMeta as meta } from '@/attendance/queries'

import { readTrackingDay, readTrackingMonth } from './api'

export const trackingMonthQuery = (siswaId: string, bulan: string) =>
  queryOptions({
    queryKey: ['attendance-recap', 'tracking', siswaId, bulan],
    queryFn: () => readTrackingMonth(siswaId, bulan),
    meta,
  })

export const trackingDayQuery = (siswaId: string, tanggal: string) =>
  queryOptions({
    queryKey: ['attendance-recap', 'tracking-day', siswaId, tanggal],
    queryFn: () => readTrackingDay(siswaId, tanggal),
    meta,
    refetchOnWindowFocus: true,
  })
