import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'

import { cache } from '@/core/cache'
import { readAgain, useLiveRefresh } from '@/core/events'
import { SocketService, useConnection } from '@/core/socket'

import { getGerbangPendingSiswa, getGerbangStats } from './api'
import { miniStatsOf, type PendingGateStudent } from './rules'

/** Ten taps a second are usual at seven: no list of the gate is read more often than this. */
export const gatePace = { shortestPause: 1000 }

const tapEvents = ['gerbang_tap_update', 'attendance_update']

type Day = { tenantId?: string | null; selectedKelasId?: string; tanggal?: string; enabled?: boolean }

const keyOf = ({ tenantId, selectedKelasId, tanggal }: Day) => [tenantId ?? '', selectedKelasId ?? '', tanggal ?? '']

const settingsOf = ({ tenantId, enabled = true }: Day) => ({
  enabled: enabled && !!tenantId,
  meta: { shows: ['gerbang', 'siswa'] as const },
  staleTime: 15_000,
  placeholderData: keepPreviousData,
})

const notPresentQuery = (day: Day) =>
  queryOptions({
    ...settingsOf(day),
    queryKey: ['gerbang-not-present', ...keyOf(day)],
    queryFn: () => getGerbangPendingSiswa({ kelas_id: day.selectedKelasId, tanggal: day.tanggal }),
  })

const fetchNotPresent = async () => void readAgain(['gerbang-not-present'], gatePace.shortestPause)

async function refreshStats() {
  void readAgain(['gerbang-mini-stats'], gatePace.shortestPause)
  return null
}

/** How many have come and gone today, kept current. */
export function useGateCounts(day: Day) {
  const counts = useQuery({
    ...settingsOf(day),
    queryKey: ['gerbang-mini-stats', ...keyOf(day)],
    queryFn: () => getGerbangStats({ kelas_id: day.selectedKelasId }),
  })
  useLiveRefresh(['gerbang-mini-stats'], ...tapEvents, gatePace)
  return { counts, miniStats: miniStatsOf(counts.data), refreshStats }
}

type TapEvent = { siswa_id?: string; arah?: string } | undefined

const nobody: PendingGateStudent[] = []

/** Who has not come through the gate yet. An arrival takes its row away without another read. */
export function usePendingSiswaData(day: Day) {
  const { tenantId, selectedKelasId, tanggal, enabled = true } = day
  const query = notPresentQuery(day)
  const list = useQuery(query)
  const isConnected = useConnection((connection) => connection.isConnected)

  function removePendingStudent(id: string) {
    // A list that has not been read stays unread: an empty one would say that all are present.
    if (id) cache.setQueryData(query.queryKey, (rows) => rows?.filter((row) => row.id !== String(id)))
  }

  const onTap = useEffectEvent((tap: TapEvent) => {
    const arrived = tap?.arah === 'GERBANG_DATANG' && tap.siswa_id
    if (arrived) removePendingStudent(arrived)
    // An answer that is under way may still hold the student.
    if (!arrived || cache.isFetching({ queryKey: query.queryKey })) void fetchNotPresent()
  })
  useEffect(() => {
    if (!enabled || !isConnected) return
    const hear = (tap: TapEvent) => onTap(tap)
    SocketService.emit('attendance_feed_subscribe', {
      ...(tanggal && { tanggal }),
      ...(selectedKelasId && { kelas_id: selectedKelasId }),
    })
    for (const event of tapEvents) SocketService.subscribe(event, hear)
    return () => tapEvents.forEach((event) => SocketService.unsubscribe(event, hear))
  }, [enabled, isConnected, tenantId, tanggal, selectedKelasId])
  useLiveRefresh(['gerbang-not-present'], gatePace) // after a lost connection

  return {
    ...useGateCounts(day),
    list,
    notPresent: list.data ?? nobody,
    notPresentLoading: list.isLoading,
    fetchNotPresent,
    removePendingStudent,
  }
}
