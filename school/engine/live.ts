import type { Server } from 'node:http'

import { Server as EventServer } from 'socket.io'

import type { Presence, User } from './action.ts'

export type Live = {
  /** Tells every open page of a school, or one of its users. */
  announce: (school: string, event: string, payload: unknown, user?: string) => void
  /** Who of a school is connected. */
  online: (school: string) => Presence[]
}

type Bearer = { school: string; user: User }

/** Also told to the platform's people, whichever school it comes from. */
const forPlatform = ['support:message']

/** The event channel at `/socket.io`. A page is let in with the access token that its requests carry. */
export function openLive(http: Server, admit: (token?: string) => Bearer): Live {
  // The page's own server has other sockets, too: do not close them.
  const events = new EventServer<Record<string, never>, Record<string, (payload: unknown) => void>>(http, {
    serveClient: false,
    destroyUpgrade: false,
  })
  const present = new Map<string, Map<string, Presence>>()
  const roomOf = (school: string, user?: string) => (user ? `${school}/${user}` : school)
  const announce: Live['announce'] = (school, event, payload, user) =>
    void events.to([roomOf(school, user), ...(forPlatform.includes(event) ? ['system'] : [])]).emit(event, payload)

  events.use((socket, next) => {
    try {
      socket.data = admit(String(socket.handshake.auth.token))
      next()
    } catch {
      next(new Error('Unauthorized'))
    }
  })

  events.on('connection', (socket) => {
    const { school, user } = socket.data as Bearer
    void socket.join(school)
    socket.on('join_self', () => void socket.join(roomOf(school, user.id)))
    socket.on('c:ping', (sent: unknown, acknowledge?: (at: number) => void) => {
      if (acknowledge) acknowledge(Date.now())
      else socket.emit('s:pong', sent)
    })

    const people = present.get(school) ?? new Map<string, Presence>()
    present.set(school, people)
    const moved = (event: string, person: Presence) => {
      announce(school, event, { ...person, roleName: person.role })
      announce(school, 'presence:count_update', { activeUsers: people.size })
    }
    const known = people.get(user.id)
    const connectedAt = known?.connectedAt ?? new Date().toISOString()
    const person = { userId: user.id, name: user.full_name, role: user.role.name, connectedAt }
    people.set(user.id, { ...person, tabsCount: (known?.tabsCount ?? 0) + 1 })
    moved('presence:user_online', people.get(user.id)!)

    socket.on('disconnect', () => {
      const now = people.get(user.id)
      if (!now) return
      if (now.tabsCount > 1) return void people.set(user.id, { ...now, tabsCount: now.tabsCount - 1 })
      people.delete(user.id)
      moved('presence:user_offline', now)
    })
  })
  return { announce, online: (school) => [...(present.get(school)?.values() ?? [])] }
}
