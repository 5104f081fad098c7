/*
 * Holds a Socket.IO connection for the parent's token and offers it to the components below
 * through a context. The provider loads the client library once there is a token, and the handlers
 * wired in connect report each change back through the state setter. Components subscribe with
 * useParentEvent, which follows whatever socket the context holds; outside the provider that is
 * the closed connection, so nothing is subscribed. After a gap in the connection the parents'
 * query cache is invalidated, because events from that time are not repeated.
 */
import { createContext, use, useEffect, useEffectEvent, useState, type ReactNode } from 'react'
import type { Socket } from 'socket.io-client'

import { logger } from '@/core/logger'

import { parentCache, useParentAuthStore } from './state'

type Connection = { socket: Socket | null; isConnected: boolean }
type ParentEvent = { message?: string; data?: { siswa_id?: string; message?: string } } | undefined

const closed: Connection = { socket: null, isConnected: false }
const ParentSocket = createContext(closed)

export const useParentSocket = () => use(ParentSocket)

/** Listens while the screen is shown. Inside the main application there is nothing to hear. */
export function useParentEvent(event: 'attendance_update' | 'notification', handle: (payload: ParentEvent) => void) {
  const { socket } = useParentSocket()
  // Calls the latest handler without making it a dependency, so an inline function that is new on
  // each render does not cause a new subscription.
  const hear = useEffectEvent(handle)
  useEffect(() => {
    const listener = (payload: ParentEvent) => hear(payload)
    socket?.on(event, listener)
    return () => void socket?.off(event, listener)
  }, [socket, event])
}

export function ParentSocketProvider({ children }: { children: ReactNode }) {
  const token = useParentAuthStore((session) => session.token)
  const [connection, setConnection] = useState(closed)
  useEffect(() => {
    if (!token) return
    let isWanted = true
    let socket: Socket | undefined
    import('socket.io-client')
      .then(({ io }) => {
        // If the token changes while the import is pending, the cleanup has run with no socket to
        // close. Connecting now would leave a connection that nobody ends.
        if (isWanted) socket = connect(io, token, setConnection)
      })
      .catch((error: unknown) => logger.error('[ParentSocket] Connection error:', error))
    return () => {
      isWanted = false
      socket?.disconnect()
      // Has to come last: disconnecting a live socket runs its disconnect handler at once, and
      // that reports the dead socket again.
      setConnection(closed)
    }
  }, [token])
  return <ParentSocket value={connection}>{children}</ParentSocket>
}

function connect(io: typeof import('socket.io-client').io, token: string, tell: (connection: Connection) => void) {
  const socket = io(location.origin, {
    path: '/socket.io',
    auth: { token },
    transports: ['websocket', 'polling'],
    tryAllTransports: true,
    // Never shared with a staff session of the same browser.
    forceNew: true,
    reconnectionAttempts: 10,
    reconnectionDelay: 1000,
  })
  // Stays false until a drop or a failed attempt, so a first connect that succeeds does not read
  // again what has just been loaded.
  let hasMissed = false
  socket.on('connect', () => {
    logger.info('[ParentSocket] Connected', socket.id)
    tell({ socket, isConnected: true })
    // Nobody announces again what changed while there was no connection.
    if (hasMissed) void parentCache.invalidateQueries()
    hasMissed = false
  })
  socket.on('disconnect', (reason) => {
    hasMissed = true
    logger.info('[ParentSocket] Disconnected:', reason)
    tell({ socket, isConnected: false })
  })
  socket.on('connect_error', ({ message }) => {
    hasMissed = true
    logger.error('[ParentSocket] Connection error:', message)
    if (/Unauthorized|token/.test(message)) {
      logger.warn('[ParentSocket] Auth failed, stopping reconnection')
      socket.disconnect()
    }
    tell({ socket, isConnected: false })
  })
  // Published before the handshake is done, so listeners can already be attached. They survive
  // reconnects, since the socket object stays the same.
  tell({ socket, isConnected: false })
  return socket
}
