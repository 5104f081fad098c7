/*
 * Turns live events and the latest read into a stage, a list of arrivals and a passing spotlight.
 * Events only record a call or an arrival; the stage changes during a render whose `readAt` has
 * caught up with the call.
 */
import { useEffect, useState } from 'react'

import { formatJam } from '@/core/dates'

import { useMeetingEvents } from './queries'
import { attendeeName, type RatLiveEvent, type RatMeetingDetail } from './rules'

export type Stage = 'quorum' | 'voting' | 'tap'
export type Arrival = Record<'id' | 'name' | 'memberNo' | 'type' | 'time' | 'method', string>

const calledBy: Record<string, Stage> = {
  RAT_VOTING_OPENED: 'voting',
  RAT_VOTING_STATUS_CHANGED: 'voting',
  RAT_BALLOT_CAST: 'voting',
  RAT_RESOLUTION_CREATED: 'tap',
  RAT_RESOLUTION_ADOPTED: 'tap',
}

const arrivalOf = ({ member, attendanceId, method }: RatLiveEvent): Arrival => ({
  id: attendanceId || `temp-${Date.now()}`,
  name: attendeeName(member, 'Peserta Sidang'),
  memberNo: member?.memberNo || 'ANG',
  type: member?.type || 'ANGGOTA',
  time: formatJam(new Date()),
  method: method || 'RFID',
})

/** What the hall's screen shows. An event calls for a stage, which comes once a later read has something for it. */
export function useStage(meeting: RatMeetingDetail, readAt: number) {
  const [stage, setStage] = useState<Stage>('quorum')
  // A call dated 0 is met by any read, so a vote that is already active shows at once.
  const [call, setCall] = useState<{ stage: Stage; at: number } | undefined>({ stage: 'voting', at: 0 })
  const [arrivals, setArrivals] = useState<Arrival[]>([])
  const [spotlight, setSpotlight] = useState<Arrival>()

  useMeetingEvents(meeting.id, {
    onEvent(event) {
      const called = calledBy[event.type]
      const at = Date.now()
      // A stream of ballots must not keep putting the moment off.
      if (called) setCall((last) => (last?.stage === called ? last : { stage: called, at }))
      if (event.type !== 'RAT_ATTENDANCE_RECORDED') return
      const arrival = arrivalOf(event)
      // One entry for each member number, the newest first.
      setArrivals((earlier) => [arrival, ...earlier.filter(({ memberNo }) => memberNo !== arrival.memberNo)])
      setSpotlight(arrival)
    },
  })

  // Each arrival is a new object, so the cleanup drops the old timer and the newcomer gets the
  // full seven seconds.
  useEffect(() => {
    if (!spotlight) return
    const timer = setTimeout(() => setSpotlight(undefined), 7000)
    return () => clearTimeout(timer)
  }, [spotlight])

  // Dropping the call keeps a later read from overriding a choice made by hand, and ends the
  // re-rendering when this runs during render.
  function show(next: Stage) {
    setStage(next)
    setCall(undefined)
  }
  const hasContent =
    call?.stage === 'voting'
      ? meeting.votingSessions.some(({ status }) => status === 'ACTIVE')
      : meeting.resolutions.length > 0
  if (call && readAt >= call.at && hasContent) show(call.stage)

  return { stage, show, arrivals, spotlight }
}
