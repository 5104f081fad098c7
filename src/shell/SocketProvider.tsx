import { useEffect, useMemo, type ReactNode } from 'react'

import { SocketContext } from '@/core/events'
import { useAuthStore } from '@/core/session'
import { SocketService, useConnection } from '@/core/socket'

import { useSupportMessages } from './SupportMessages'

const { subscribe, unsubscribe, emit } = SocketService

/** Keeps the event channel open while somebody is signed in. */
export function SocketProvider({ children }: { children: ReactNode }) {
  const token = useAuthStore((session) => session.token)
  const connection = useConnection()
  // Whether a token has run out is for the server to say: many phones have a wrong clock. Each renewed one tries again.
  useEffect(() => {
    if (token) void SocketService.connect()
    else SocketService.disconnect()
  }, [token])
  useEffect(() => SocketService.disconnect, [])
  useSupportMessages()

  const channel = useMemo(() => ({ ...connection, subscribe, unsubscribe, emit }), [connection])
  return <SocketContext value={channel}>{children}</SocketContext>
}
