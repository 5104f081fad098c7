/*
 * Reads the gate's log, the day's figures, the devices and the face templates through React Query.
 * The log and the figures also follow socket events: the log through useLiveRefresh, the figures
 * through a timer kept in an effect. Devices and templates are given out as query options, for a
 * caller to run. refreshSatpamStats and useSatpamStats are tied by the same query key, so a change
 * to one key must be made in both.
 */
import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'

import { withClassNames } from '@/academic/classes/queries'
import { gatePace } from '@/attendance/gate/queries'
import { guestBookRightsOf } from '@/attendance/readers'
import { readAgain, useLiveRefresh } from '@/core/events'
import type { ListFilter } from '@/core/records'
import { useRoleFlags } from '@/core/rights'
import { EVENTS_MISSED, SocketService } from '@/core/socket'
import { dashboardApi } from '@/dashboards/api'

import { deviceApi, getFaceTemplates, getWholeGateLog, type FaceFilter } from './api'

export const useGuestBookRights = () => guestBookRightsOf(useRoleFlags())

/** The gate's log since a date, kept current. */
export function useGateLog(startDate: string, enabled = true) {
  const log = useQuery({
    queryKey: ['buku-tamu', startDate],
    queryFn: () => getWholeGateLog(startDate),
    enabled,
    staleTime: 0,
  })
  // This key is the prefix shared by the logs of all start dates; the tap refresh below names one
  // date.
  useLiveRefresh(['buku-tamu'], 'buku_tamu_update', gatePace)
  // A tap is written into this log only on a day without school, and most days have hundreds.
  useLiveRefresh(['buku-tamu', startDate], 'gerbang_tap_update', 'attendance_update', { shortestPause: 30_000 })
  return log
}

export const refreshSatpamStats = () => void readAgain(['satpam-dashboard-stats'], gatePace.shortestPause)

const statsEvents = ['gerbang_tap_update', 'buku_tamu_update', 'izin_keluar_update', EVENTS_MISSED]
const QUIET = 1500

/** The day's figures at the gate. A burst of events is followed by one read, once it has ended. */
export function useSatpamStats() {
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>
    function wait() {
      clearTimeout(timer)
      // Each event starts the wait anew: events at 0, 1000 and 2000 ms lead to one read at 3500
      // ms. The 30-second interval below does not depend on this timer.
      timer = setTimeout(refreshSatpamStats, QUIET)
    }
    for (const event of statsEvents) SocketService.subscribe(event, wait)
    // Unsubscribing passes the same wait function that was subscribed, and clearing the timer
    // prevents a read after unmounting.
    return () => {
      clearTimeout(timer)
      for (const event of statsEvents) SocketService.unsubscribe(event, wait)
    }
  }, [])
  return useQuery({
    queryKey: ['satpam-dashboard-stats'],
    meta: { shows: ['gerbang', 'buku-tamu', 'piket'] },
    queryFn: dashboardApi.getGerbangDashboardStats,
    staleTime: 30_000,
    refetchInterval: 30_000,
  })
}

export const devicesQuery = (filter: ListFilter = {}) =>
  queryOptions({
    queryKey: ['attendance-device', filter],
    meta: { shows: ['kelas'] },
    // Only the rows are replaced by those with class names; the page's other fields are kept.
    queryFn: async () => {
      const page = await deviceApi.getDevices(filter)
      return { ...page, rows: await withClassNames(page.rows) }
    },
    placeholderData: keepPreviousData,
  })

export const faceTemplatesQuery = (filter: FaceFilter) =>
  queryOptions({
    queryKey: ['face-template', filter],
    meta: { shows: ['siswa'] },
    queryFn: () => getFaceTemplates(filter),
    placeholderData: keepPreviousData,
  })
