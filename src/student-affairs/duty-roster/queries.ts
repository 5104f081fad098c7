/*
 * Defines how duty turns and reminder settings are fetched and cached, and shapes the turns into
 * options for a select. A missing or empty filter stands for today, which changes both the cache
 * key and the endpoint.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'

import { getTenantToday } from '@/core/time'
import { useToday } from '@/core/useToday'

import { piketGuruApi, type RosterFilter } from './api'

const FIVE_MINUTES = 300_000

export const piketGuruQueries = {
  /** Without a filter, today's duty teachers. */
  list: (filter: RosterFilter = {}) =>
    queryOptions({
      queryKey: ['jadwal-piket', Object.keys(filter).length ? filter : getTenantToday()],
      // Must use the same test as the key, or one list would be cached under the other's name. The
      // date in the key gives each day its own entry.
      queryFn: () => (Object.keys(filter).length ? piketGuruApi.getList(filter) : piketGuruApi.getHariIni()),
      meta: { shows: ['guru'] },
      staleTime: FIVE_MINUTES,
    }),
  // Dropped from the cache as soon as nothing uses it, so a reopened dialog starts from freshly
  // read settings.
  notifConfig: () => queryOptions({ queryKey: ['piket-notif'], queryFn: piketGuruApi.getNotifConfig, gcTime: 0 }),
}

/** Today's duty teachers, or with a filter the roster. */
export function usePiketGuruOptions(filter?: RosterFilter) {
  useToday() // a desk that stays open overnight has other people in the morning
  const { data, isLoading, isError, error, isFetching, refetch } = useQuery(piketGuruQueries.list(filter))
  // Keeps the same arrays while the data is unchanged, so they can serve as dependencies or props.
  const lists = useMemo(() => {
    const list = data ?? []
    const options = list.map((jadwal) => ({
      value: jadwal.guru_id || jadwal.id,
      label: `${jadwal.Guru?.nama_guru || 'Guru Piket'} ${jadwal.pos_piket ? `(${jadwal.pos_piket})` : ''}`.trim(),
      jadwal,
    }))
    return { list, guruPiketHariIni: list, totalGuruPiket: list.length, options }
  }, [data])
  return { data, isLoading, isError, error, isFetching, refetch, ...lists }
}
