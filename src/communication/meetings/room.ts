import toast from 'react-hot-toast'
import { createStore } from 'zustand/vanilla'

import { ignore, listen, type Platform } from '@/communication/media/api'

import type { LocalMedia } from './localMedia'
import { createMesh } from './mesh'
import {
  LOCAL,
  localParticipant,
  participantInfo,
  remoteParticipant,
  type MeetingParticipant,
  type MeetingUser,
  type NetworkQuality,
  type Peer,
} from './rules'

type Signal = {
  fromUserId?: string
  senderInfo?: Peer
  offer: RTCSessionDescriptionInit
  answer: RTCSessionDescriptionInit
  candidate: RTCIceCandidateInit
}

type Entry = { roomId: string; roomTitle: string; iceServers: () => RTCIceServer[] }

/** Who is in a meeting, and what each of them sends. */
export function createRoom(platform: Platform, media: LocalMedia, user: MeetingUser) {
  const store = createStore(() => ({
    participants: [localParticipant(user, false)],
    /** Everybody else who has been here, for the minutes: whoever writes them is often the last to leave. */
    guests: [] as MeetingParticipant[],
    remoteStreams: {} as Record<string, MediaStream | undefined>,
    networkQuality: 'good' as NetworkQuality,
    /** The user takes part from another device. */
    isElsewhere: false,
  }))
  const { getState: get, setState: set } = store
  store.subscribe(({ participants, guests }) => {
    const known = new Set([LOCAL, ...guests.map(({ id }) => id)])
    const others = participants.filter(({ id }) => !known.has(id))
    if (others.length) set({ guests: [...guests, ...others] })
  })
  /** How often this page has joined and not been answered yet. */
  let awaited = 0
  const isOther = (id?: string): id is string => !!id && id !== user?.id && id !== LOCAL

  function list(userId: string, peer?: Peer) {
    const { participants } = get()
    if (participants.some(({ id }) => id === userId)) return
    set({ participants: [...participants, remoteParticipant({ ...peer, userId }, participants.length)] })
  }

  /** Takes part until what it returns is called. */
  function join({ roomId, roomTitle, iceServers }: Entry) {
    const mesh = createMesh({
      platform,
      roomId,
      iceServers,
      outgoing: () => media.store.getState().localStream,
      onStream: (id, stream) => set({ remoteStreams: { ...get().remoteStreams, [id]: stream } }),
    })
    const enter = () => {
      awaited++
      const guest = { roomId, roomTitle, participantInfo: participantInfo(user) }
      platform.channel.emit('meeting:join', guest, (reason) => {
        awaited = 0
        toast.error(reason)
      })
    }
    let isDropped = false

    function leave() {
      stopListening()
      stopFollowing()
      clearInterval(timer)
      mesh.close()
    }

    const stopListening = listen(platform.channel, {
      // The server takes a lost connection for a farewell: without a new join nobody would hear us again.
      disconnect: () => {
        isDropped = true
        awaited = 0
      },
      connect: () => isDropped && enter(),
      'meeting:room_state': ({ peers = [] }: { peers?: Peer[] }) => {
        // Each person has one seat, and the school tells all their pages.
        if (!awaited) {
          leave()
          return set({ participants: [localParticipant(user, false)], isElsewhere: true })
        }
        awaited--
        const others = peers.flatMap((peer) => (isOther(peer.userId) ? [{ ...peer, userId: peer.userId }] : []))
        const entries = others.map((peer, place) => remoteParticipant(peer, place + 1, place))
        set({ participants: [localParticipant(user, true), ...entries] })
        mesh.offerTo(others.map(({ userId }) => userId))
      },
      'meeting:peer_joined': (peer: Peer) => {
        if (!isOther(peer.userId)) return
        // Who joins again has a new connection, and the old one would take very long to notice.
        mesh.drop(peer.userId)
        list(peer.userId, peer)
      },
      'meeting:offer': ({ fromUserId, offer, senderInfo }: Signal) => {
        if (!isOther(fromUserId)) return
        list(fromUserId, senderInfo)
        void mesh.answer(fromUserId, offer)
      },
      'meeting:answer': ({ fromUserId, answer }: Signal) => isOther(fromUserId) && mesh.takeAnswer(fromUserId, answer),
      'meeting:ice_candidate': ({ fromUserId, candidate }: Signal) =>
        isOther(fromUserId) && mesh.takeCandidate(fromUserId, candidate),
      'meeting:peer_left': ({ userId }: Peer) => {
        if (!isOther(userId)) return
        mesh.drop(userId)
        set({ participants: get().participants.filter(({ id }) => id !== userId) })
      },
      'meeting:mute_all': media.mute,
      'meeting:raise_hand': ({ userId, isRaised }: Peer & { isRaised?: boolean }) =>
        set({
          participants: get().participants.map((one) =>
            one.id === userId ? { ...one, isHandRaised: !!isRaised } : one,
          ),
        }),
    })
    const stopFollowing = media.store.subscribe((now, before) => {
      if (now.localStream !== before.localStream) mesh.tracksChanged()
    })
    const timer = setInterval(() => {
      mesh.quality().then((networkQuality) => networkQuality && set({ networkQuality }), ignore)
    }, 5000)
    set({ isElsewhere: false })
    enter()
    return leave
  }
  return { store, join }
}
