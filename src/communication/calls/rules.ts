/**
 * Describes a call's kind and state and both its parties, and makes call ids.
 */
export type CallType = 'AUDIO' | 'VIDEO'
export type CallState = 'IDLE' | 'CALLING' | 'CONNECTED'

/** The other party of a call. */
export type CallTarget = { id: string; name?: string; role?: string | { name?: string }; avatar?: string | null }

export type IncomingCall = {
  callId: string
  callerId: string
  callerName?: string
  callerRole?: string
  callerAvatar?: string | null
  callType?: CallType
  offer: RTCSessionDescriptionInit
  threadId?: string
}

/**
 * Nine random bytes each become one base 36 digit after the timestamp; byte 255 gives 255 % 36 =
 * 3, so `3`.
 */
export function newCallId() {
  const letters = Array.from(crypto.getRandomValues(new Uint8Array(9)), (byte) => (byte % 36).toString(36))
  return `call_${Date.now()}_${letters.join('')}`
}
