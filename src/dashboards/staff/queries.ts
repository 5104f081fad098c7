/*
 * Loads a teacher's lessons of the day and keeps them fresh. Two hooks share one query, and so one
 * cache entry for each teacher and day, and split its list between them: lessons given by a
 * colleague, and the rest. Reloads come from a timer set by the lessons themselves and from socket
 * events, whose bursts are gathered into one.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'

import { readLessons } from '@/attendance/lesson/queries'
import { isHandedOver } from '@/attendance/lesson/rules'
import { cache } from '@/core/cache'
import { useSocket } from '@/core/events'
import { useAuthStore } from '@/core/session'
import { EVENTS_MISSED } from '@/core/socket'
import { useToday } from '@/core/useToday'

import { impactOf, untilNextTurn } from './rules'

const timelineQuery = (guruId: string | undefined, today: string) =>
  queryOptions({
    queryKey: ['sesi', 'timeline', guruId, today],
    meta: { shows: ['sesi-attendance'] },
    queryFn: () => readLessons({ tanggal: today, guru_id: guruId, include_scheduled: true, summary: true, limit: 100 }),
    staleTime: 30_000,
    refetchInterval: ({ state }) => untilNextTurn(state.data ?? []) ?? false,
  })

/** A teacher's lessons of the day that a colleague gives. */
export const useHandedOver = (guruId?: string) =>
  useQuery({
    ...timelineQuery(guruId, useToday()),
    enabled: !!guruId,
    // Filters for this hook alone; the cache keeps the whole list for the other one.
    select: (lessons) => lessons.filter((lesson) => isHandedOver(lesson, guruId)),
  }).data

const SETTLED_MS = 2500
/** In the morning's rush the school is never silent. */
const LONGEST_MS = 15_000

/** A teacher's lessons of the day, opened or not, kept as they are at the school. */
export function useStaffTimeline(guruId?: string, { enabled = true } = {}) {
  const hasToken = useAuthStore(({ token }) => !!token)
  const timeline = useQuery({
    ...timelineQuery(guruId, useToday()),
    enabled: hasToken && !!guruId && enabled,
    select: (lessons) => lessons.filter((lesson) => !isHandedOver(lesson, guruId)),
  })
  const { subscribe, unsubscribe } = useSocket()

  useEffect(() => {
    if (!guruId) return
    let timer: ReturnType<typeof setTimeout> | undefined
    // Zero means that no burst is under way; otherwise this is the time of its first event.
    let heardSince = 0
    function refresh() {
      const now = Date.now()
      heardSince ||= now
      clearTimeout(timer)
      // Each event restarts the wait of 2.5 s, but never past 15 s from the first: one that comes
      // after 14 s waits only 1 s.
      timer = setTimeout(
        () => {
          heardSince = 0
          // The key leaves out the day and so matches this teacher's entry for any date.
          void cache.invalidateQueries({ queryKey: ['sesi', 'timeline', guruId] })
        },
        Math.min(SETTLED_MS, Math.max(0, heardSince + LONGEST_MS - now)),
      )
    }
    const events = [`sesi:created:${guruId}`, `sesi:updated:${guruId}`, 'sesi_status_update', 'absen_guru_update']
    for (const event of [...events, EVENTS_MISSED]) subscribe(event, refresh)
    // Unsubscribing needs the very `refresh` that was subscribed, so both belong to the same run
    // of the effect. A reload still waiting is dropped.
    return () => {
      clearTimeout(timer)
      for (const event of [...events, EVENTS_MISSED]) unsubscribe(event, refresh)
    }
  }, [guruId, subscribe, unsubscribe])

  const timelineItems = timeline.data ?? []
  return {
    timeline,
    timelineItems,
    isLoading: timeline.isLoading,
    refetch: timeline.refetch,
    impact: impactOf(timelineItems),
  }
}
