import { useEffect, useMemo, type ReactNode } from 'react'

import { dataChanged } from '@/core/cache'
import { SocketContext } from '@/core/events'
import { useAuthStore } from '@/core/session'
import { EVENTS_MISSED, SocketService, useConnection } from '@/core/socket'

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
  usePostsGivenMeanwhile()
  useSupportMessages()

  const channel = useMemo(() => ({ ...connection, subscribe, unsubscribe, emit }), [connection])
  return <SocketContext value={channel}>{children}</SocketContext>
}

function heldPosts() {
  const { positions, position_codes, guru_profile } = useAuthStore.getState().user ?? {}
  return JSON.stringify([positions, position_codes, guru_profile?.is_piket_guru])
}

/** Reads the user again, and the menu when other posts have come or gone. */
async function readPosts() {
  const before = heldPosts()
  await useAuthStore.getState().loadUser()
  if (heldPosts() !== before) void dataChanged('menus')
}

/** A post that is given or taken, or ends with its year, changes what its holder sees. */
function usePostsGivenMeanwhile() {
  useEffect(() => {
    let waiting: ReturnType<typeof setTimeout> | undefined
    // The whole school hears of it, and must not ask at once.
    const ask = () => {
      const within = useAuthStore.getState().user?.role.name === 'SISWA' ? 60_000 : 2000
      waiting ??= setTimeout(() => {
        waiting = undefined
        void readPosts()
      }, Math.random() * within)
    }
    const events = ['struktur_organisasi_update', 'jadwal_piket_update', 'tahun_pelajaran_update', EVENTS_MISSED]
    for (const event of events) subscribe(event, ask)
    return () => {
      clearTimeout(waiting)
      for (const event of events) unsubscribe(event, ask)
    }
  }, [])
}
