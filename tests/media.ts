/*
 * Builds a `Platform` whose devices, connections and event channel are plain objects that a test
 * can inspect and drive. Code under test captures, connects and emits through `platform`; the test
 * reads the outcome from `tracks`, `links` and `sent`, and plays the other side with `hear`. This
 * state belongs to one `fakePlatform()` call, so two calls share nothing.
 */
import { vi } from 'vitest'

import type { Platform } from '@/communication/media/api'

// Stand-ins for devices and connections, for what a real browser cannot be made to do on demand.

class Track extends EventTarget {
  enabled = true
  isLive = true
  readonly kind: string
  constructor(kind: string) {
    super()
    this.kind = kind
  }
  /**
   * Fires no `ended`, just as a real track stays silent when its own page stops it.
   */
  stop = () => (this.isLive = false)
}

export class Link extends EventTarget {
  /**
   * Plain fields: setting one fires no event, so a test must dispatch that on the link itself.
   */
  iceConnectionState = 'new'
  signalingState = 'stable'
  remoteDescription: unknown
  candidates: unknown[] = []
  addTrack = vi.fn<() => void>()
  addTransceiver = vi.fn<() => void>()
  restartIce = vi.fn<() => void>()
  getTransceivers = () => []
  getSenders = () => []
  createOffer = async () => ({ type: 'offer' })
  createAnswer = async () => ({ type: 'answer' })
  setLocalDescription = async () => {}
  setRemoteDescription = async (description: unknown) => void (this.remoteDescription = description)
  addIceCandidate = async (candidate: unknown) => void this.candidates.push(candidate)
  close = () => (this.signalingState = 'closed')
}

/**
 * A timer runs after the promise callbacks already queued, and those they queue in turn.
 */
export const settled = () => new Promise((resolve) => setTimeout(resolve))

export function fakePlatform() {
  // One handler per event: subscribing again replaces the earlier one.
  const handlers = new Map<string, (payload: never) => void>()
  const sent: [event: string, payload: unknown][] = []
  const tracks: Track[] = []
  const links: Link[] = []
  const streamOf = (held: unknown[]) => ({ getTracks: () => held }) as MediaStream
  async function capture(wanted: MediaStreamConstraints) {
    const opened = (['audio', 'video'] as const).filter((kind) => wanted[kind]).map((kind) => new Track(kind))
    tracks.push(...opened)
    return streamOf(opened)
  }
  const platform: Platform = {
    channel: {
      subscribe: (event, handler) => void handlers.set(event, handler),
      unsubscribe: (event) => void handlers.delete(event),
      emit: (event, payload) => void sent.push([event, payload]),
    },
    capture,
    captureScreen: () => capture({ video: true }),
    // `push` returns the new length, so the first call gets 1 and returns `links[0]`.
    connect: () => links[links.push(new Link()) - 1] as unknown as RTCPeerConnection,
    streamOf,
  }
  return {
    platform,
    tracks,
    links,
    sent: (event: string) => sent.filter(([name]) => name === event).map(([, payload]) => payload),
    hear: (event: string, payload?: object) => {
      handlers.get(event)?.(payload as never)
      return settled()
    },
  }
}
