import type { Socket } from 'socket.io-client'
import { create } from 'zustand'

import { renewSession } from './client'
import { logger } from './logger'
import { isNativeApp } from './phone'
import { getServerOrigin } from './server'
import { readSessionKey } from './storage'

type Connection = { socket: Socket | undefined; isConnected: boolean }

/** The session's one event connection, for whoever shows how it is. */
export const useConnection = create<Connection>()(() => ({ socket: undefined, isConnected: false }))

type Handler<Payload = never> = (payload: Payload) => void

/** They belong to the session, not to a connection: every new one finds them. */
const listeners = new Map<string, Set<Handler>>()

const tell = (event: string, payload?: unknown) => {
  for (const handler of listeners.get(event) ?? []) handler(payload as never)
}

const getSocket = () => useConnection.getState().socket

/** Told when a connection stands after a time without one: nobody has announced what changed meanwhile. */
export const EVENTS_MISSED = 'events-missed'

/** What a page has read this shortly before its first connection is not worth reading twice. */
const STILL_FRESH = 10_000

let isWanted = false
let wantedSince = 0

/** Brings the school's events to every screen. Its library is loaded with the first connection. */
export const SocketService = {
  getSocket,
  isConnected: () => useConnection.getState().isConnected,

  /** One connection serves the whole session, calls and meetings included: a renewed token is sent when it next reconnects. */
  connect: async () => {
    if (!isWanted) wantedSince = performance.now()
    isWanted = true
    try {
      const { io } = await import('socket.io-client')
      if (isWanted && !getSocket()) open(io)
    } catch (error) {
      logger.warn('[SocketService] Connect Error:', error)
    }
  },

  disconnect: () => {
    isWanted = false
    const socket = getSocket()
    useConnection.setState({ socket: undefined, isConnected: false })
    socket?.disconnect()
  },

  /** Also hears `connect` and `disconnect`. */
  subscribe: <Payload>(event: string, handler: Handler<Payload>) => {
    listeners.set(event, (listeners.get(event) ?? new Set()).add(handler))
  },

  unsubscribe: <Payload>(event: string, handler: Handler<Payload>) => {
    listeners.get(event)?.delete(handler)
  },

  /** With `onRefused`, the server's reason for not taking the event is told, as far as it gives one. */
  emit: (event: string, payload?: unknown, onRefused?: (reason: string) => void) => {
    const hear = (reply?: { success?: boolean; message?: string }) => {
      if (reply?.success === false) onRefused?.(reply.message || 'Ditolak oleh server.')
    }
    getSocket()?.emit(event, ...(payload === undefined ? [] : [payload]), ...(onRefused ? [hear] : []))
  },
}

function open(io: typeof import('socket.io-client').io) {
  // In the phone app the page does not come from the school's server.
  const address = isNativeApp() ? getServerOrigin() : location.origin
  let sent = ''
  let wasConnected = false
  logger.info(`[SocketService] Connecting to ${address} with path /socket.io`)
  const socket = io(address, {
    transports: ['websocket'],
    timeout: 10_000,
    auth: (send) => {
      sent = readSessionKey('access_token') ?? ''
      send({ token: sent })
    },
  })
  useConnection.setState({ socket })

  socket.onAny(tell)
  socket.on('connect', () => {
    logger.info('[SocketService] Connected')
    useConnection.setState({ isConnected: true })
    // The server forgets with each connection who is on it.
    socket.emit('join_self')
    tell('connect')
    if (wasConnected || performance.now() - wantedSince > STILL_FRESH) tell(EVENTS_MISSED)
    wasConnected = true
  })
  socket.on('disconnect', (reason) => {
    logger.info('[SocketService] Disconnected:', reason)
    if (getSocket() !== socket) return // closed by us
    useConnection.setState({ isConnected: false })
    tell('disconnect', reason)
    comeBack()
  })
  socket.on('connect_error', ({ message }) => {
    logger.warn('[SocketService] Connect Error:', message)
    const isTokenRefused = !socket.active && /Unauthorized|token|auth/.test(message)
    if (isTokenRefused) renewSession(sent).then(comeBack, comeBack)
    else comeBack()
  })

  /** After a lost network the client tries again by itself, but not when the server has turned it away. */
  function comeBack() {
    if (socket.active) return
    // A whole school that was turned away together does not return together.
    const pause = 1000 + 4000 * Math.random()
    setTimeout(() => getSocket() === socket && socket.connect(), pause)
  }
}
