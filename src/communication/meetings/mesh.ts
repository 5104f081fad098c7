import { ignore, messageOf, type Platform } from '@/communication/media/api'
import { logger } from '@/core/logger'

import { networkQualityOf, type LinkReport } from './rules'

type Setup = {
  platform: Platform
  roomId: string
  iceServers: () => RTCIceServer[]
  /** What this side sends now: at most one track of a kind. */
  outgoing: () => MediaStream | undefined
  onStream: (peerId: string, stream: MediaStream | undefined) => void
}

const limits: Record<string, RTCRtpEncodingParameters> = {
  video: { maxBitrate: 500_000, maxFramerate: 24 },
  audio: { maxBitrate: 64_000 },
}

/** Everybody sends to everybody, so each stream must stay small. */
function limitSenders(link: RTCPeerConnection) {
  for (const sender of link.getSenders()) {
    if (!sender.track) continue
    const parameters = sender.getParameters()
    const [first, ...others] = parameters.encodings ?? []
    const encodings = [{ ...first, ...limits[sender.track.kind] }, ...others]
    sender.setParameters({ ...parameters, encodings }).catch(ignore)
  }
}

/** How long the side that answered leaves it to the other to begin anew. */
const PRECEDENCE = 5000

/** How long a connection may take until it stands. */
const PATIENCE = 15_000
const isUnderWay = ({ connectionState }: RTCPeerConnection) => ['new', 'connecting', 'failed'].includes(connectionState)

/** Which connection of the other side a description speaks for: a new one begins a new session. */
const sessionOf = ({ sdp }: RTCSessionDescriptionInit) => /^o=\S+ (\d+)/m.exec(sdp ?? '')?.[1]

/** One connection to each other participant. A newcomer offers, those in the room answer. */
export function createMesh({ platform, roomId, iceServers, outgoing, onStream }: Setup) {
  const links = new Map<string, RTCPeerConnection>()
  /** Candidates that came before the description they belong to. */
  const waiting = new Map<string, RTCIceCandidateInit[]>()
  /** Connections on which this side offers, and has had no answer yet; true where it gives way to the other's offer. */
  const unanswered = new WeakMap<RTCPeerConnection, boolean>()

  const send = (event: string, targetUserId: string, content: object) =>
    platform.channel.emit(event, { targetUserId, roomId, ...content })
  const limitSoon = (link: RTCPeerConnection) =>
    setTimeout(() => link.signalingState !== 'closed' && limitSenders(link), 500)

  function connect(peerId: string, isOffering: boolean) {
    const link = platform.connect({ iceServers: iceServers(), iceCandidatePoolSize: 10 })
    links.get(peerId)?.close()
    links.set(peerId, link)

    function restart(warning: string) {
      logger.warn(warning)
      link.restartIce()
      // A restart takes effect with the next offer. Only one side makes it, so that two never cross.
      if (isOffering) void offer(peerId, link)
    }
    link.addEventListener('iceconnectionstatechange', () => {
      const state = link.iceConnectionState
      logger.info(`[ICE] ${peerId} → ${state}`)
      if (state === 'failed') restart(`[ICE] Connection failed to ${peerId} — restarting ICE`)
      if (state !== 'disconnected') return
      setTimeout(() => {
        if (link.iceConnectionState === 'disconnected')
          restart(`[ICE] Still disconnected from ${peerId} — restarting ICE`)
      }, 4000)
    })
    link.addEventListener('connectionstatechange', () => {
      if (link.connectionState !== 'failed' || link.iceConnectionState === 'failed') return
      // The way stands, but the two sides could not agree on their keys: no restart helps, only a new connection.
      logger.warn(`[WebRTC] No secure connection to ${peerId} — beginning anew`)
      setTimeout(() => links.get(peerId) === link && begin(peerId, !isOffering), isOffering ? 0 : PRECEDENCE)
    })
    // Where an offer or its answer was lost, both sides would wait for ever. They seldom lose patience at the same moment.
    setTimeout(
      () => links.get(peerId) === link && isUnderWay(link) && begin(peerId, true),
      PATIENCE * (1 + Math.random()),
    )
    link.addEventListener('negotiationneeded', () => limitSoon(link))
    link.addEventListener('icecandidate', ({ candidate }) => {
      if (candidate) send('meeting:ice_candidate', peerId, { candidate })
    })
    // Tracks of a peer whose devices were not ready yet come without a stream: sound and picture are joined here.
    const heard = new Map<string, MediaStreamTrack>()
    link.addEventListener('track', ({ track, streams }) => {
      logger.info(`[WebRTC] ontrack received from ${peerId}:`, { kind: track.kind, streams: streams.length })
      heard.set(track.kind, track)
      onStream(peerId, platform.streamOf([...heard.values()]))
    })
    return link
  }

  function placeTracks(link: RTCPeerConnection) {
    const stream = outgoing()
    for (const track of stream?.getTracks() ?? []) {
      const place = link.getTransceivers().find(({ receiver }) => receiver.track.kind === track.kind)
      if (place) place.sender.replaceTrack(track).catch(ignore)
      else link.addTrack(track, stream!)
    }
    limitSoon(link)
  }

  async function offer(peerId: string, link: RTCPeerConnection, givesWay = false) {
    unanswered.set(link, givesWay)
    try {
      const description = await link.createOffer()
      await link.setLocalDescription(description)
      send('meeting:offer', peerId, { offer: description })
    } catch (error) {
      logger.warn(`[WebRTC] Failed to create offer for peer ${peerId}:`, messageOf(error))
    }
  }

  function begin(peerId: string, givesWay?: boolean) {
    try {
      const link = connect(peerId, true)
      placeTracks(link)
      // Who has no camera, or none yet, still sees the others.
      const kinds = link.getTransceivers().map(({ receiver }) => receiver.track.kind)
      for (const kind of ['audio', 'video']) {
        if (!kinds.includes(kind)) link.addTransceiver(kind, { direction: 'sendrecv' })
      }
      void offer(peerId, link, givesWay)
    } catch (error) {
      logger.warn(`[WebRTC] Failed to create offer for peer ${peerId}:`, messageOf(error))
    }
  }

  async function addWaiting(peerId: string, link: RTCPeerConnection) {
    const candidates = waiting.get(peerId) ?? []
    waiting.delete(peerId)
    for (const candidate of candidates) await link.addIceCandidate(candidate).catch(ignore)
  }

  function drop(peerId: string) {
    links.get(peerId)?.close()
    links.delete(peerId)
    waiting.delete(peerId)
    onStream(peerId, undefined)
  }

  const dropAll = () => {
    for (const peerId of links.keys()) drop(peerId)
  }

  return {
    drop,

    /** Begins anew with those who are in the room. */
    offerTo(peerIds: string[]) {
      dropAll()
      // No offer waits for another: on a connection that is closed meanwhile, a step never ends.
      for (const peerId of peerIds) begin(peerId)
    },

    async answer(peerId: string, description: RTCSessionDescriptionInit) {
      try {
        const known = links.get(peerId)
        const givesWay = known && unanswered.get(known)
        // He made it before he heard of our joining, and has closed its connection since; or he gives way, as we began.
        if (givesWay === false) return
        const before = known?.remoteDescription
        const isSame = known && !givesWay && (!before || sessionOf(before) === sessionOf(description))
        const link = isSame ? known : connect(peerId, false)
        await link.setRemoteDescription(description)
        // Only the offer's own transceivers are answered. They stay open for devices that come later.
        for (const transceiver of link.getTransceivers()) transceiver.direction = 'sendrecv'
        placeTracks(link)
        await addWaiting(peerId, link)
        const answer = await link.createAnswer()
        await link.setLocalDescription(answer)
        send('meeting:answer', peerId, { answer })
      } catch (error) {
        logger.warn(`[WebRTC] Failed to handle offer from ${peerId}:`, messageOf(error))
      }
    },

    async takeAnswer(peerId: string, description: RTCSessionDescriptionInit) {
      const link = links.get(peerId)
      if (!link || link.signalingState === 'stable') return
      unanswered.delete(link)
      try {
        await link.setRemoteDescription(description)
        await addWaiting(peerId, link)
      } catch (error) {
        logger.warn(`[WebRTC] Failed to handle answer from ${peerId}:`, messageOf(error))
      }
    },

    async takeCandidate(peerId: string, candidate: RTCIceCandidateInit) {
      const link = links.get(peerId)
      if (!link?.remoteDescription) return void waiting.set(peerId, [...(waiting.get(peerId) ?? []), candidate])
      try {
        await link.addIceCandidate(candidate)
      } catch (error) {
        logger.warn(`[WebRTC] Failed to add ICE candidate from ${peerId}:`, messageOf(error))
      }
    },

    /** A connection that still reads its offer gets the tracks right after. */
    tracksChanged() {
      for (const link of links.values()) if (link.getTransceivers().length) placeTracks(link)
    },

    /** Of the oldest connection; nothing while one is alone. */
    async quality() {
      const [oldest] = links.values()
      const reports: LinkReport[] = []
      const statistics = await oldest?.getStats()
      statistics?.forEach((report: LinkReport) => reports.push(report))
      return statistics && networkQualityOf(reports)
    },

    close: dropAll,
  }
}
