/*
 * Runs voice and video calls over WebRTC, with an event channel for the signalling. What the
 * screen shows lives in a store; what a call owns, such as link and streams, lives in the `call`
 * variable. The caller sends an offer in call:initiate, the callee replies with call:accepted, and
 * candidates travel both ways beside them. startCall and acceptCall end the running call first and
 * then share connect. Since the user can hang up during an await, they compare their own call
 * object with the current one before they report or send the result.
 */
import { createStore } from 'zustand/vanilla'

import { ignore, listen, messageOf, stopTracks, type Platform } from '@/communication/media/api'
import { CALL_STUN_SERVERS } from '@/core/installation'
import { logger } from '@/core/logger'
import type { SessionUser } from '@/core/session'

import { newCallId, type CallState, type CallTarget, type CallType, type IncomingCall } from './rules'

type Setup = Platform & {
  /** Nobody without a session or without an event channel. */
  caller: () => SessionUser | undefined
  /** Rings until what it returns is called. */
  ring: () => () => void
  alert: (text: string) => void
}

type Signal = { callId?: string; answer?: RTCSessionDescriptionInit; candidate?: RTCIceCandidateInit; reason?: string }

/** What one call holds. Whatever answers late checks that this is still the call. */
type Call = {
  id: string
  targetUserId: string
  threadId?: string
  /**
   * Candidates that came before the remote description, without which a link cannot take them.
   */
  waiting: RTCIceCandidateInit[]
  link?: RTCPeerConnection
  /**
   * Kept apart from the shared screen, so that sharing can end without opening the devices again.
   */
  local?: MediaStream
  screen?: MediaStream
  clock?: ReturnType<typeof setInterval>
}

/**
 * reset writes all of this back, so a new field of a call belongs here. The invitation is not part
 * of it and therefore survives the end of the running call.
 */
const atRest = {
  callState: 'IDLE' as CallState,
  callType: 'AUDIO' as CallType,
  activeCallId: undefined as string | undefined,
  targetUser: undefined as CallTarget | undefined,
  isAudioMuted: false,
  isVideoDisabled: false,
  isScreenSharing: false,
  isMinimized: false,
  callDuration: 0,
  localStream: undefined as MediaStream | undefined,
  remoteStream: undefined as MediaStream | undefined,
}

/**
 * Ideal sizes are wishes: a camera that lacks them still opens.
 */
const camera = { width: { ideal: 640 }, height: { ideal: 480 } }

/** Calls between two people: one at a time, and one more that may be ringing. */
export function createCallEngine(setup: Setup) {
  const store = createStore(() => ({ ...atRest, incomingCall: undefined as IncomingCall | undefined }))
  const { getState: get, setState: set } = store
  let call: Call | undefined
  /** A caller's candidates follow its offer at once, long before anybody answers. */
  let invitedCandidates: RTCIceCandidateInit[] = []
  let silence: (() => void) | undefined

  // Rings for an invitation, and for an outgoing call from the moment its devices are open until
  // it connects. The stored stop function doubles as the sign that it rings, so further store
  // changes do not start a second sound.
  store.subscribe(({ callState, localStream, incomingCall }) => {
    if (incomingCall || (callState === 'CALLING' && localStream)) return void (silence ??= setup.ring())
    silence?.()
    silence = undefined
  })

  const send = (event: string, { id, targetUserId }: Pick<Call, 'id' | 'targetUserId'>, content: object) =>
    setup.channel.emit(event, { callId: id, targetUserId, ...content })

  // Tears down without telling the other side, and may run when there is no call. The remote
  // stream is held in the store alone, so it has to be stopped before atRest overwrites it.
  function reset() {
    for (const stream of [call?.local, call?.screen, get().remoteStream]) stopTracks(stream)
    clearInterval(call?.clock)
    call?.link?.close()
    call = undefined
    set(atRest)
  }

  function endCall() {
    // Read before reset puts both back to their resting values.
    const { callDuration: durationSeconds, callType } = get()
    if (call) send('call:ended', call, { durationSeconds, threadId: call.threadId, callType })
    reset()
  }

  function startClock(mine: Call) {
    // Both acceptCall and the link's 'connected' event start the clock. The ??= keeps it to one
    // interval; two would count double.
    mine.clock ??= setInterval(() => set({ callDuration: get().callDuration + 1 }), 1000)
  }

  /** Nothing when the call has ended while the devices were opening. */
  async function connect(mine: Call, type: CallType) {
    const local = await setup.capture({ audio: true, video: type === 'VIDEO' && camera })
    // The reset that ended this call could not stop a stream that had not opened yet, so the
    // devices are released here.
    if (call !== mine) return stopTracks(local)
    mine.local = local
    const link = setup.connect({ iceServers: CALL_STUN_SERVERS, iceCandidatePoolSize: 4 })
    mine.link = link
    link.addEventListener('icecandidate', ({ candidate }) => {
      // A null candidate marks the end of gathering and is not sent.
      if (candidate) send('call:ice_candidate', mine, { candidate })
    })
    link.addEventListener('track', ({ track }) => {
      // Audio and video arrive in separate events, so each new track joins those already there;
      // the Set keeps a repeated one single.
      const tracks = new Set([...(get().remoteStream?.getTracks() ?? []), track])
      set({ remoteStream: setup.streamOf([...tracks]), callState: 'CONNECTED' })
    })
    link.addEventListener('connectionstatechange', () => {
      // A link that outlived its call must not touch the one that came after.
      if (call !== mine) return
      if (link.connectionState === 'disconnected' || link.connectionState === 'failed') return reset()
      if (link.connectionState !== 'connected') return
      set({ callState: 'CONNECTED' })
      startClock(mine)
    })
    // Tracks have to be on the link before the offer or answer is created, as that describes what
    // will be sent.
    for (const track of local.getTracks()) link.addTrack(track, local)
    set({ localStream: local })
    return link
  }

  async function takeDescription(mine: Call, link: RTCPeerConnection, description: RTCSessionDescriptionInit) {
    await link.setRemoteDescription(description)
    // Runs after the description is set, since candidates are refused before. splice(0) empties
    // the queue, and a candidate that fails does not hold up the next.
    for (const candidate of mine.waiting.splice(0)) await link.addIceCandidate(candidate).catch(ignore)
  }

  function fail(mine: Call, text: string, error: unknown) {
    // Without this, a late error of an ended call would reset its successor.
    if (call !== mine) return
    reset()
    setup.alert(text + messageOf(error))
  }

  async function startCall(target: CallTarget, callType: CallType = 'AUDIO', threadId?: string) {
    const user = setup.caller()
    if (!user) return
    endCall()
    // Sets the shared variable and keeps a private reference. Comparing the two later tells
    // whether this call is still current.
    const mine: Call = (call = { id: newCallId(), targetUserId: target.id, threadId, waiting: [] })
    set({ callState: 'CALLING', activeCallId: mine.id, targetUser: target, callType })
    try {
      const link = await connect(mine, callType)
      if (!link) return
      const offer = await link.createOffer()
      await link.setLocalDescription(offer)
      const from = { callerName: user.full_name, callerRole: user.role.name || 'GTK', callerAvatar: user.avatar_url }
      // If the user hung up while the offer was being made, nothing may ring at the other end.
      if (call === mine) send('call:initiate', mine, { threadId, callType, offer, ...from })
    } catch (error) {
      fail(mine, 'Gagal mengakses mikrofon atau kamera: ', error)
    }
  }

  async function acceptCall() {
    const invitation = get().incomingCall
    if (!invitation || !setup.caller()) return
    endCall()
    const { callId: id, callerId, callerName, callerRole, callerAvatar, callType = 'AUDIO', threadId } = invitation
    // Takes over the array itself, so candidates that arrive before the offer is applied join
    // those that came while it rang.
    const mine: Call = (call = { id, targetUserId: callerId, threadId, waiting: invitedCandidates })
    const targetUser = { id: callerId, name: callerName, role: callerRole, avatar: callerAvatar }
    // One update closes the invitation and shows the call, which also stops the ringing. The clock
    // waits until the answer has been sent or the link reports 'connected'.
    set({ incomingCall: undefined, callState: 'CONNECTED', activeCallId: id, targetUser, callType })
    try {
      const link = await connect(mine, callType)
      if (!link) return
      await takeDescription(mine, link, invitation.offer)
      const answer = await link.createAnswer()
      await link.setLocalDescription(answer)
      if (call !== mine) return
      send('call:accepted', mine, { answer })
      startClock(mine)
    } catch (error) {
      fail(mine, 'Gagal menerima panggilan: ', error)
    }
  }

  function rejectCall(reason = 'Panggilan ditolak') {
    const invitation = get().incomingCall
    if (!invitation) return
    // Uses the ids of the invitation and not those of `call`, so a running call is not affected.
    send('call:rejected', { id: invitation.callId, targetUserId: invitation.callerId }, { reason })
    set({ incomingCall: undefined })
  }

  function toggle(kind: string, flag: 'isAudioMuted' | 'isVideoDisabled') {
    const track = call?.local?.getTracks().find((one) => one.kind === kind)
    if (!track) return
    // A disabled track sends silence or black while its device stays open. The flag is the
    // opposite: enabled false gives isAudioMuted true. An audio call has no video track, so
    // nothing happens there.
    track.enabled = !track.enabled
    set({ [flag]: !track.enabled })
  }

  /** The camera stays open meanwhile, so it returns as the user has left it: on or off. */
  async function show(mine: Call, screen: MediaStream | undefined) {
    stopTracks(mine.screen)
    mine.screen = screen
    const picture = (screen ?? mine.local)?.getTracks().find(({ kind }) => kind === 'video')
    const sender = mine.link?.getSenders().find(({ track }) => track?.kind === 'video')
    set({ isScreenSharing: !!screen })
    // replaceTrack swaps the picture on the existing sender, so no new offer is needed.
    await sender?.replaceTrack(picture ?? null)
  }

  async function toggleScreenShare() {
    const mine = call
    if (!mine?.link || get().callType !== 'VIDEO') return
    try {
      if (mine.screen) return await show(mine, undefined)
      const screen = await setup.captureScreen()
      // The call may have ended while the user was choosing a screen.
      if (call !== mine) return stopTracks(screen)
      // Fires when sharing is stopped from the browser's own controls. Stopping a track in code
      // raises no such event, so show does not trigger itself.
      screen.getTracks()[0]?.addEventListener('ended', () => void show(mine, undefined).catch(ignore))
      await show(mine, screen)
    } catch (error) {
      logger.warn('Screen sharing cancelled or failed:', messageOf(error))
    }
  }

  // With an id, it must be the invitation's. Without one, the event belongs to the invitation only
  // while no call runs; otherwise `about` gives it to the running call.
  const isInvitation = ({ callId }: Signal) =>
    !!get().incomingCall && (callId ? callId === get().incomingCall?.callId : !call)

  /** An event that settles the invitation closes it; one of the running call is handled; any other is nobody's. */
  const about =
    (handle: (mine: Call, signal: Signal) => unknown) =>
    (signal: Signal = {}) => {
      if (isInvitation(signal)) set({ incomingCall: undefined })
      else if (call && (signal.callId ?? call.id) === call.id) handle(call, signal)
    }

  const handlers = {
    // The server takes a lost connection for a farewell, and what it says meanwhile is not heard.
    disconnect: () => {
      set({ incomingCall: undefined })
      // A connected call goes on, since its media travel over the link and not over the event
      // channel.
      if (get().callState !== 'CALLING') return
      reset()
      setup.alert('Panggilan terputus: koneksi hilang.')
    },
    'call:incoming': (incomingCall: IncomingCall) => {
      const { callId: id, callerId: targetUserId } = incomingCall
      // Only one invitation can wait, so a further caller is refused at once. A running call alone
      // does not refuse anybody.
      if (get().incomingCall)
        return send('call:rejected', { id, targetUserId }, { reason: 'Sedang menerima panggilan lain' })
      // A new array and not an emptied one, because an accepted call may still hold the old one as
      // its waiting list.
      invitedCandidates = []
      set({ incomingCall })
    },
    'call:accepted': about((mine, { answer }) => {
      if (!answer || !mine.link) return
      set({ callState: 'CONNECTED' })
      takeDescription(mine, mine.link, answer).catch((error: unknown) =>
        logger.warn('[Call] Answer not applied:', messageOf(error)),
      )
    }),
    'call:rejected': about((_, { reason }) => {
      // The callee's other device, where it rang on after one has answered.
      if (get().callState === 'CONNECTED') return
      reset()
      setup.alert(`Panggilan tidak terjawab: ${reason || 'Ditolak'}`)
    }),
    'call:ended': about(reset),
    'call:ice_candidate': (signal: Signal) => {
      const { callId, candidate } = signal
      if (!candidate) return
      // While it rings, candidates are kept with the invitation. In a running call they go to the
      // link once it has the remote description and wait until then. Those of other calls are
      // dropped.
      if (isInvitation(signal)) invitedCandidates.push(candidate)
      else if (!call || (callId ?? call.id) !== call.id) return
      else if (call.link?.remoteDescription) call.link.addIceCandidate(candidate).catch(ignore)
      else call.waiting.push(candidate)
    },
  }

  return {
    store,
    actions: {
      startCall,
      acceptCall,
      rejectCall,
      endCall,
      toggleScreenShare,
      toggleMuteAudio: () => toggle('audio', 'isAudioMuted'),
      toggleDisableVideo: () => toggle('video', 'isVideoDisabled'),
      setIsMinimized: (isMinimized: boolean) => set({ isMinimized }),
    },

    /** Can be called until what it returns is called. No call outlives its screen. */
    standBy() {
      const stopListening = listen(setup.channel, handlers)
      return () => {
        // Listening stops first, so no event can open a call during the clean-up. The invitation
        // is cleared separately, as endCall leaves it standing.
        stopListening()
        endCall()
        set({ incomingCall: undefined })
      }
    },
  }
}
