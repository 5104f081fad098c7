/*
 * Runs the meeting rooms: who gets in, signals between participants, chat and minutes. A user has
 * one seat row under his own id, which joining writes and leaving merely stamps with `left_at`.
 * Signals, chat and muting first look up that seat with `ownSeat`, and take the sender's identity
 * from it. The seat's `meeting`, the time the talk began, is handed on from seat to seat; it
 * decides which chat lines a newcomer is sent and under which id minutes are kept. One plain
 * request besides lists the STUN addresses.
 */
import { z } from 'zod'

import { lessonGuests, lessonHosts } from '../../attendance/sessions.ts'
import { lessonIn } from '../../attendance/sessionsOfDay.ts'
import { account, anybody, insiders, may } from '../../engine/access.ts'
import { forbidden, found, received, Refusal, text, type Call, type Family } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import type { Row } from '../../engine/rows.ts'
import { takesPart } from '../messenger/members.ts'

type Seat = Row<'meeting/seat'>

const room = { roomId: required(z.string().max(200)) }

/** A page sends its minutes right after it has left. */
const GRACE = 60_000

/** Conversations meet in the same room each time. Whoever comes after such a pause begins another talk. */
const PAUSE = 30 * 60_000

/**
 * Rows stay after their users have gone, so being present means having no `left_at`.
 */
const seatsOf = ({ records }: Call, room_id: string) =>
  records.find('meeting/seat', { room_id }).filter((seat) => !seat.left_at)

/**
 * Searches the room named in the event instead of taking the user's row as it is, so that somebody
 * who has left, or sits in another room, is refused.
 */
function ownSeat(call: Call, roomId: string) {
  const seat = seatsOf(call, roomId).find(({ id }) => id === call.user.id)
  if (!seat) throw forbidden()
  return seat
}

const othersOf = (call: Call, seat: Seat) => seatsOf(call, seat.room_id).filter(({ id }) => id !== seat.id)

/** Refuses whom a room is not for. One that somebody has opened for a talk is for all who were told of it. */
function checkGuest(call: Call, roomId: string) {
  const { records, user } = call
  // `thread-guru-walikelas` gives the thread `guru-walikelas`, whose own rule of membership then
  // decides.
  const thread = /^thread-(.+)/.exec(roomId)?.[1]
  if (thread && !takesPart(user, found(records.get('messenger/thread', thread)))) throw forbidden()
  const lesson = lessonIn(records, roomId)
  if (lesson && !may(lessonGuests, call, lesson)) {
    throw new Refusal(403, 'Ruang daring ini hanya untuk kelas dan guru pelajarannya.')
  }
}

/** A lesson's host is its teacher. Elsewhere it is who came first, and never a pupil while somebody of the staff is there. */
function isHost(call: Call, seat: Seat) {
  const lesson = lessonIn(call.records, seat.room_id)
  if (lesson) return may(lessonHosts, call, lesson)
  // Times in milliseconds are about 1.7e12, so adding 1e15 puts a pupil who came at nine behind a
  // teacher who came at ten. Among pupils alone the earliest is still host. Two with the same
  // value both count as host.
  const order = ({ role, joined_at }: Seat) => (role === 'SISWA' ? 1e15 : 0) + joined_at
  return seatsOf(call, seat.room_id).every((other) => order(seat) <= order(other))
}

/**
 * An empty list announces nothing, which `relay` relies on when its target is not in the room.
 */
function tell(call: Call, seats: Seat[], event: string, content: object) {
  if (seats.length)
    call.announce(
      event,
      content,
      seats.map(({ id }) => account(id)),
    )
}

/** With `page`, only if that page holds the seat: the user may have others open. */
function leave(call: Call, page?: string) {
  const seat = call.records.get('meeting/seat', call.user.id)
  // A seat already left is passed over, so a disconnect that follows `meeting:leave` does not
  // announce the departure twice or move `left_at`.
  if (!seat || seat.left_at || (page && page !== seat.connection)) return
  // The row is kept because the time allowed for minutes and the pause between talks are both
  // counted from `left_at`.
  call.records.put('meeting/seat', { ...seat, left_at: Date.now() })
  tell(call, othersOf(call, seat), 'meeting:peer_left', { userId: seat.id })
}

/** Hands a signal to one other participant of the sender's room. */
const relay = (event: string, field: 'offer' | 'answer' | 'candidate') =>
  received({
    event,
    who: insiders,
    body: { ...room, targetUserId: required(is.id), offer: is.json, answer: is.json, candidate: is.json },
    run: (call) => {
      const seat = ownSeat(call, call.body.roomId)
      // The target is looked for among those seated in the same room, so a signal cannot be sent
      // to somebody outside it.
      const target = othersOf(call, seat).filter(({ id }) => id === call.body.targetUserId)
      const senderInfo = { name: seat.name, role: seat.role }
      // The body may carry all three kinds of signal, but the one that belongs to this event is
      // passed on.
      tell(call, target, event, { fromUserId: seat.id, senderInfo, [field]: call.body[field] })
    },
  })

/** Tells the rest of the sender's room. */
const spread = (event: string) =>
  received({
    event,
    who: insiders,
    body: { ...room, emoji: z.string().max(16).optional(), isRaised: is.flag },
    run: (call) => {
      const { roomId, ...content } = call.body
      // The room's id is dropped and the sender's added. The sender himself does not hear it back.
      tell(call, othersOf(call, ownSeat(call, roomId)), event, { ...content, userId: call.user.id })
    },
  })

/** Meeting rooms. Sound and picture never pass here, and who speaks is known from the connection alone. */
export const meetings: Family = {
  actions: [
    {
      // Asked without a token, so it never names a relay with its password.
      method: 'get',
      path: 'v1/communication/ice-servers',
      who: anybody,
      run: () => {
        // Takes each `stun:` or `stuns:` address up to the next comma or space, and passes over a
        // `turn:` entry. If the variable is unset, the list is empty.
        const addresses = process.env.SCHOOL_STUN_SERVERS?.match(/stuns?:[^\s,]+/g) ?? []
        return { data: { iceServers: addresses.map((urls) => ({ urls })), coturnEnabled: false } }
      },
    },
  ],
  receives: [
    received({
      event: 'meeting:join',
      who: insiders,
      body: room,
      run: (call) => {
        const { records, user, body, connection, online } = call
        // Checked before the old seat is given up, so a refused guest stays in the room he was in.
        checkGuest(call, body.roomId)
        // No page is given, since the new seat overwrites the old one whichever page held it. Who
        // joins the same room again is first announced as gone, then as joined.
        leave(call)
        // Seats outlive a restart of the school; their pages do not.
        const connected = new Set(online(records.school).map(({ userId }) => userId))
        const others = seatsOf(call, body.roomId).filter(({ id }) => connected.has(id))
        // A seat left ten minutes ago still carries its talk on, one left forty minutes ago does
        // not. The user's own seat counts as well, having just been left above, so reloading the
        // page while alone does not begin a new talk.
        const isGoingOn = ({ id, left_at }: Seat) => (left_at ? Date.now() - left_at < PAUSE : connected.has(id))
        // Must be read before the new seat is put, which replaces the user's old row and with it
        // the start of the talk.
        const talk = records.find('meeting/seat', { room_id: body.roomId }).find(isGoingOn)
        const seat = {
          id: user.id,
          room_id: body.roomId,
          connection: text(connection),
          name: user.full_name,
          role: user.role.name,
          joined_at: Date.now(),
          left_at: null,
          meeting: talk?.meeting ?? Date.now(),
        }
        records.put('meeting/seat', seat)
        const peerOf = ({ id, name, role }: Seat) => ({ userId: id, name, role })
        // `others` was read while the user had no seat, so he is neither told of himself nor
        // listed among his peers.
        tell(call, others, 'meeting:peer_joined', peerOf(seat))
        tell(call, [seat], 'meeting:room_state', { peers: others.map(peerOf) })
        // Chat lines of earlier talks stay stored under the same room. Those written before this
        // talk began are left out.
        const history = records
          .find('meeting/chat', { room_id: body.roomId })
          .filter(({ created_at }) => Date.parse(created_at) >= seat.meeting)
        // The times come from `toISOString`, so comparing them as text puts them in order of time.
        tell(
          call,
          [seat],
          'meeting:chat_history',
          history.toSorted((a, b) => a.created_at.localeCompare(b.created_at)),
        )
      },
    }),
    received({ event: 'meeting:leave', who: insiders, body: {}, run: (call) => leave(call, call.connection) }),
    received({ event: 'disconnect', who: insiders, body: {}, run: (call) => leave(call, call.connection) }),
    relay('meeting:offer', 'offer'),
    relay('meeting:answer', 'answer'),
    relay('meeting:ice_candidate', 'candidate'),
    received({
      event: 'meeting:mute_all',
      who: insiders,
      body: room,
      run: (call) => {
        const seat = ownSeat(call, call.body.roomId)
        if (!isHost(call, seat)) throw new Refusal(403, 'Hanya tuan rumah yang dapat membisukan semua peserta.')
        tell(call, othersOf(call, seat), 'meeting:mute_all', { userId: seat.id })
      },
    }),
    spread('meeting:reaction'),
    spread('meeting:raise_hand'),
    received({
      event: 'meeting:chat',
      who: insiders,
      body: { ...room, text: required(z.string().max(4000)), time: z.string().max(8).optional() },
      run: (call) => {
        const { roomId, text: message, time } = call.body
        // Name and role come from the seat, so a `senderName` sent along has no effect.
        const { id, name, role } = ownSeat(call, roomId)
        const line = { room_id: roomId, sender_id: id, sender_name: name, sender_role: role, message }
        call.records.put('meeting/chat', { id: crypto.randomUUID(), ...line, created_at: new Date().toISOString() })
        // Goes to all who are seated, the sender included. `time` is passed on as sent, while the
        // stored line carries the server's own time.
        tell(call, seatsOf(call, roomId), 'meeting:chat', {
          senderId: id,
          senderName: name,
          senderRole: role,
          text: message,
          time,
        })
      },
    }),
    received({
      event: 'meeting:save_notulen',
      who: insiders,
      body: {
        ...room,
        ...texts('roomTitle', 'ringkasan'),
        tanggal: is.date,
        durasi: is.number,
        totalPeserta: is.number,
        peserta: is.json,
        percakapan: is.json,
      },
      run: ({ records, user, body, announce }) => {
        // `ownSeat` would refuse here, because minutes usually arrive when the seat has already
        // been left.
        const seat = records.get('meeting/seat', user.id)
        // Leaving fifty seconds ago still allows saving, seventy does not. Whoever has since
        // joined another room cannot save either, as his one seat now names that room.
        const success = seat?.room_id === body.roomId && (!seat.left_at || Date.now() - seat.left_at < GRACE)
        // One set of minutes for each room, author and talk: saving again during the same talk
        // replaces the earlier row.
        const author = { id: `${body.roomId}:${user.id}:${seat?.meeting}`, hostId: user.id, hostName: user.full_name }
        if (success) records.put('meeting/notulen', { ...body, ...author })
        announce('meeting:notulen_saved', { success }, account(user.id))
      },
    }),
  ],
}
