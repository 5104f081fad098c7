import { queryOptions } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'

import { coopQueryKeys } from '@/cooperative/rules'
import { readAgain } from '@/core/events'
import { EVENTS_MISSED, SocketService } from '@/core/socket'

import { ratApi } from './api'
import type { RatLiveEvent } from './rules'

const keys = coopQueryKeys.rat
// A meeting counts as ratified once its year's profit is shared.
const meta = { shows: ['coop-shu'] } as const

export const ratQueries = {
  list: () => queryOptions({ queryKey: keys.meetings(), queryFn: ratApi.list, meta }),
  /** With agenda, tallies, resolutions and minutes. Events are heard only while it is on screen, so it is never fresh. */
  detail: (id: string) =>
    queryOptions({ queryKey: keys.detail(id), queryFn: () => ratApi.get(id), staleTime: 0, meta }),
  quorum: (id: string) => queryOptions({ queryKey: keys.quorum(id), queryFn: () => ratApi.quorum(id), staleTime: 0 }),
  roster: (id: string) =>
    queryOptions({ queryKey: keys.attendanceRoster(id), queryFn: () => ratApi.roster(id), staleTime: 5000 }),
  people: (id: string, search: string) =>
    queryOptions({
      queryKey: ['coop-rat', 'people', id, search],
      queryFn: () => ratApi.searchPeople(id, search),
      gcTime: 0,
    }),
  ownAttendance: (id: string) =>
    queryOptions({ queryKey: keys.myAttendance(id), queryFn: () => ratApi.ownAttendance(id), staleTime: 0 }),
  closureReadiness: (id: string) =>
    queryOptions({ queryKey: keys.closureReadiness(id), queryFn: () => ratApi.closureReadiness(id), gcTime: 0, meta }),
  officialDossier: (id: string) =>
    queryOptions({ queryKey: keys.officialDossier(id), queryFn: () => ratApi.officialDossier(id), gcTime: 0 }),
}

/** What an event outdates. A ballot, of which hundreds come in a minute, touches the tallies alone. */
function outdatedBy(id: string, type?: string) {
  if (type === 'RAT_BALLOT_CAST') return [keys.detail(id)]
  const attendance = [keys.quorum(id), keys.attendanceRoster(id), keys.myAttendance(id)]
  if (type === 'RAT_ATTENDANCE_RECORDED') return attendance
  return [keys.detail(id), keys.meetings(), keys.closureReadiness(id), ...attendance]
}

/** Each read waits for the one before it, so a late answer never overwrites a newer one. */
export function refreshMeeting(id: string, type?: string, shortestPause = 0) {
  for (const key of outdatedBy(id, type)) void readAgain(key, shortestPause)
}

type Following = { shortestPause?: number; onEvent?: (event: RatLiveEvent) => void }

/** Keeps what is shown of one meeting current. Events of other meetings change nothing. */
export function useMeetingEvents(meetingId: string, { shortestPause = 500, onEvent }: Following = {}) {
  const tell = useEffectEvent((event: RatLiveEvent) => onEvent?.(event))
  useEffect(() => {
    function hear(event?: RatLiveEvent) {
      if (event?.meetingId !== meetingId) return
      refreshMeeting(meetingId, event.type, shortestPause)
      tell(event)
    }
    const catchUp = () => refreshMeeting(meetingId)
    SocketService.subscribe('coop_rat_update', hear)
    SocketService.subscribe(EVENTS_MISSED, catchUp)
    return () => {
      SocketService.unsubscribe('coop_rat_update', hear)
      SocketService.unsubscribe(EVENTS_MISSED, catchUp)
    }
  }, [meetingId, shortestPause])
}
