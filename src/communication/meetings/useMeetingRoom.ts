/*
 * Joins the own devices and the room into one object for the meeting window. Media opens on mount
 * and closes on unmount, while the room is joined once a socket is there and again when the
 * socket, the room id or the attempt changes. Both parts keep their state in stores, which are
 * read here and merged.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Socket } from 'socket.io-client'
import { useStore } from 'zustand'

import { browser } from '@/communication/media/api'
import { MEETING_STUN_SERVERS } from '@/core/installation'

import { getIceServers } from './api'
import { createLocalMedia } from './localMedia'
import { createRoom } from './room'
import { LOCAL, type MeetingUser } from './rules'

export type MeetingSetup = { roomId: string; roomTitle: string; user: MeetingUser; socket?: Socket }
export type MeetingRoom = ReturnType<typeof useMeetingRoom>

/** Runs a meeting while its window is open. */
export function useMeetingRoom({ roomId, roomTitle, user, socket }: MeetingSetup) {
  const [media] = useState(() => createLocalMedia(browser))
  const [room] = useState(() => createRoom(browser, media, user))
  const [activeSpeakerId, setActiveSpeakerId] = useState(LOCAL)
  // A ref, because the room asks for the servers through a function: a list that arrives after
  // joining is used from the next call on. Until then, or if the answer is empty, the STUN servers
  // stay.
  const iceServers = useRef<RTCIceServer[]>(MEETING_STUN_SERVERS)

  useEffect(() => {
    void getIceServers().then((servers) => servers && (iceServers.current = servers))
    void media.open()
    return () => media.close()
  }, [media])

  // As an effect event it reads the latest title without making a changed title a reason to join
  // again. What it returns becomes the cleanup of the effect below.
  const join = useEffectEvent((id: string) =>
    room.join({ roomId: id, roomTitle, iceServers: () => iceServers.current }),
  )
  const [attempt, setAttempt] = useState(0)
  useEffect(() => (socket ? join(roomId) : undefined), [socket, roomId, attempt])

  const own = useStore(media.store)
  const { participants, ...others } = useStore(room.store)
  // A shared screen counts as video: with the camera disabled while sharing, `isVideoOff` is
  // false. These values override the own entry in the room's list.
  const switches = { isAudioMuted: own.isAudioMuted, isVideoOff: own.isVideoDisabled && !own.isScreenSharing }
  return {
    ...media,
    ...own,
    ...others,
    participants: participants.map((one) => (one.id === LOCAL ? { ...one, ...switches } : one)),
    activeSpeakerId,
    setActiveSpeakerId,
    joinAgain: () => setAttempt(attempt + 1),
  }
}
