import type { Server } from 'node:http'

import { Server as EventServer } from 'socket.io'

import { admits, personOf, staff } from './access.ts'
import type { Presence, User } from './action.ts'

export type Live = {
  /** Tells every open page of a school, or those of its and the platform's users whom `hears` picks. */
  announce: (school: string, event: string, payload: unknown, hears?: (user: User) => boolean) => void
  /** Who of a school is connected. */
  online: (school: string) => Presence[]
  /** Closes the pages of a sign-in that is over: they must hear nothing more. */
  end?: (session: string) => void
}

type Bearer = { school: string; user: User; session: string }

/** Hands an event to the family that declares it, and gives back its reply. */
export type Receive = (from: Bearer & { connection: string }, event: string, payload?: unknown) => object | undefined

/** The event channel at `/socket.io`. A page is let in with the access token that its requests carry. */
export function openLive(
  http: Server,
  admit: (token?: string) => Bearer,
  receive: Receive,
  parentRooms: (token: string) => string[] = () => [],
): Live {
  // The page's own server has other sockets, too: do not close them.
  const events = new EventServer<Record<string, never>, Record<string, (payload: unknown) => void>>(http, {
    serveClient: false,
    destroyUpgrade: false,
  })
  const present = new Map<string, Map<string, Presence>>()
  const announce: Live['announce'] = (school, event, payload, hears) => {
    if (!hears) return void events.to(school).emit(event, payload)
    for (const socket of events.sockets.sockets.values()) {
      const listener = socket.data as Bearer
      if (listener.school !== school && listener.school !== 'system') continue
      harmless(event, () => hears(listener.user) && socket.emit(event, payload))
    }
  }

  events.use((socket, next) => {
    try {
      const token = String(socket.handshake.auth.token)
      const rooms = parentRooms(token)
      socket.data = rooms.length ? { rooms } : admit(token)
      next()
    } catch {
      next(new Error('Unauthorized'))
    }
  })

  events.on('connection', (socket) => {
    // Parents only listen, and hear nothing but their own children's rooms.
    const { rooms } = socket.data as { rooms?: string[] }
    if (rooms) return void socket.join(rooms)
    const { school, user } = socket.data as Bearer
    void socket.join(school)
    const on = (event: string, handle: (...sent: unknown[]) => unknown) =>
      socket.on(event, (...sent: unknown[]) => harmless(event, () => handle(...sent)))
    on('c:ping', (sent, acknowledge) =>
      typeof acknowledge === 'function' ? acknowledge(Date.now()) : socket.emit('s:pong', sent),
    )
    const from = { ...(socket.data as Bearer), connection: socket.id }
    socket.onAny((event: string, ...sent: unknown[]) =>
      harmless(event, () => {
        const reply = receive(from, event, sent[0])
        const acknowledge = sent.at(-1)
        if (reply && typeof acknowledge === 'function') acknowledge(reply)
      }),
    )
    on('disconnect', () => receive(from, 'disconnect'))

    const people = present.get(school) ?? new Map<string, Presence>()
    present.set(school, people)
    const moved = (event: string, person: Presence) => {
      const hears = (other: User) => other.tenant_id === school && admits(staff, personOf(other))
      announce(school, event, { ...person, roleName: person.role }, hears)
      announce(school, 'presence:count_update', { activeUsers: people.size }, hears)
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
  const end: Live['end'] = (session) => {
    for (const socket of events.sockets.sockets.values()) {
      if ((socket.data as Partial<Bearer>).session === session) socket.disconnect(true)
    }
  }
  return { announce, online: (school) => [...(present.get(school)?.values() ?? [])], end }
}

/** An error that leaves a socket's handler would end the process, and the school for everybody. */
function harmless(event: string, work: () => unknown) {
  const report = (error: unknown) => console.error(`The event ${event} failed:`, error)
  try {
    Promise.resolve(work()).catch(report)
  } catch (error) {
    report(error)
  }
}
