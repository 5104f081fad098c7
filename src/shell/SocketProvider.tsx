import { useEffect, useMemo, type ReactNode } from 'react'

import { useAuth } from '@/core/auth'
import { SocketContext } from '@/core/events'
import { SocketService, useConnection } from '@/core/socket'

import { useSupportMessages } from './SupportMessages'

const { subscribe, unsubscribe, emit } = SocketService

/** Keeps the event channel open while somebody is signed in. */
export function SocketProvider({ children }: { children: ReactNode }) {
  const { token, isTokenValid } = useAuth()
  const connection = useConnection()
  useEffect(() => {
    // One that has run out is renewed by the next request, and comes back here.
    if (isTokenValid()) void SocketService.connect()
  }, [token, isTokenValid])
  useEffect(() => SocketService.disconnect, [])
  useSupportMessages()

  const channel = useMemo(() => ({ ...connection, subscribe, unsubscribe, emit }), [connection])
  return <SocketContext value={channel}>{children}</SocketContext>
}
