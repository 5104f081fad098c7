import { queryOptions } from '@tanstack/react-query'

import { recapUntil } from '@/attendance/queries'

import { readTrackingDay, readTrackingMonth } from './api'

export const trackingMonthQuery = (siswaId: string, bulan: string) =>
  queryOptions({
    queryKey: ['attendance-recap', 'tracking', siswaId, bulan],
    queryFn: () => readTrackingMonth(siswaId, bulan),
    ...recapUntil(bulan),
  })

export const trackingDayQuery = (siswaId: string, tanggal: string) =>
  queryOptions({
    queryKey: ['attendance-recap', 'tracking-day', siswaId, tanggal],
    queryFn: () => readTrackingDay(siswaId, tanggal),
    ...recapUntil(tanggal),
  })
