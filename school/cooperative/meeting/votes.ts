/*
 * Lets managers prepare, open, close and delete votes in a meeting, and lets its followers cast
 * one ballot each. A vote starts as DRAFT, takes ballots only while ACTIVE and cannot leave
 * CLOSED. Its key is stored under the same id and turns a member into the mark that shows who has
 * voted. The mark and the option's count are written apart, so neither row links a member to a
 * choice.
 */
import { randomBytes } from 'node:crypto'

import { action, found, Refusal, type Answer, type Call, type CallWith, type Family } from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'
import { ownMember } from '../members/access.ts'
import { attendanceOf } from './attendance.ts'
import { agendaIdIn, followers, isActive, managers, openMeeting, root, tell } from './room.ts'
import { hasVoted, voterMark } from './voters.ts'

const kind = 'cooperative/rat-vote'
/**
 * Here `:id` is the vote's own, whereas the route for creating one carries the meeting's. The
 * handlers on this path therefore reach the meeting through `vote.meetingId`.
 */
const path = `${root}/voting-sessions/:id`

const fields = {
  title: required(is.text, 'Judul pemungutan suara minimal 3 karakter'),
  description: is.text,
  agendaId: is.id,
  options: required(is.list(is.object({ title: required(is.text, 'Nama opsi wajib diisi'), description: is.text }))),
}

function create(call: CallWith<typeof fields>): Answer {
  const { records, body } = call
  const meetingId = openMeeting(records, call.id).id
  if (body.options.length < 2) throw new Refusal(422, 'Minimal harus terdapat 2 opsi pilihan pemungutan suara')
  const options = body.options.map((option) => ({ ...option, id: crypto.randomUUID(), voteCount: 0 }))
  const id = crypto.randomUUID()
  // Without this row `voterMark` has no key to hash with, so a vote needs it before any ballot.
  records.put('cooperative/rat-vote-key', { id, key: randomBytes(32).toString('hex') })
  records.put(kind, {
    ...body,
    id,
    meetingId,
    agendaId: agendaIdIn(call, body.agendaId),
    options,
    status: 'DRAFT',
  })
  return tell(call, meetingId, 'RAT_VOTING_STATUS_CHANGED')
}

const statusFields = { status: required(is.oneOf('ACTIVE', 'CLOSED')) }

function setStatus(call: CallWith<typeof statusFields>): Answer {
  const { records, body } = call
  const vote = found(records.get(kind, call.id))
  const meeting = openMeeting(records, vote.meetingId)
  if (vote.status === 'CLOSED') throw new Refusal(409, 'Pemungutan suara ini sudah ditutup.')
  if (body.status === 'ACTIVE') {
    if (meeting.status !== 'IN_SESSION')
      throw new Refusal(409, 'Pemungutan suara baru dapat dibuka setelah sidang dimulai.')
    // One vote at a time runs in a meeting. A vote that is already active finds itself here, so
    // opening it twice is refused as well.
    if (records.find(kind, { meetingId: meeting.id, status: 'ACTIVE' }).length) {
      throw new Refusal(409, 'Tutup dahulu pemungutan suara yang sedang berlangsung.')
    }
  }
  records.put(kind, { ...vote, status: body.status })
  return tell(call, meeting.id, body.status === 'ACTIVE' ? 'RAT_VOTING_OPENED' : 'RAT_VOTING_STATUS_CHANGED')
}

function remove(call: Call): Answer {
  const vote = found(call.records.get(kind, call.id))
  openMeeting(call.records, vote.meetingId)
  if (vote.options.some(({ voteCount }) => voteCount))
    throw new Refusal(409, 'Sesi yang sudah menerima suara tidak dapat dihapus.')
  call.records.remove(kind, vote.id)
  // The key goes with its vote. No marks are left behind, since a vote with ballots was refused
  // above.
  call.records.remove('cooperative/rat-vote-key', vote.id)
  return tell(call, vote.meetingId, 'RAT_VOTING_STATUS_CHANGED')
}

const ballotFields = { optionId: required(is.id, 'Silakan pilih salah satu opsi suara') }

function cast(call: CallWith<typeof ballotFields>): Answer {
  const { records, body } = call
  const vote = call.allowed(records.get(kind, call.id))
  if (vote.status !== 'ACTIVE') throw new Refusal(409, 'Pemungutan suara ini tidak sedang dibuka.')
  if (!isActive(call)) throw new Refusal(409, 'Hanya anggota aktif yang memiliki hak suara.')
  // The `!` holds because `isActive` has just found this same membership.
  const memberId = ownMember(call)!.id
  if (!attendanceOf(records, vote.meetingId, memberId))
    throw new Refusal(409, 'Anda belum tercatat hadir pada sidang ini.')
  if (hasVoted(records, vote.id, memberId)) throw new Refusal(409, 'Anda sudah memberikan suara pada sesi ini.')
  // Checked before the mark is written, or an unknown option would use up the member's only
  // ballot.
  if (!vote.options.some(({ id }) => id === body.optionId)) throw new Refusal(422, 'Pilihan tidak dikenal.')
  records.put('cooperative/rat-voter', { id: voterMark(records, vote.id, memberId)! })
  // Only the chosen option is copied with one more vote; the others pass through unchanged.
  const options = vote.options.map((one) => (one.id === body.optionId ? { ...one, voteCount: one.voteCount + 1 } : one))
  records.put(kind, { ...vote, options })
  return tell(call, vote.meetingId, 'RAT_BALLOT_CAST')
}

export const votes: Family = {
  actions: [
    action({ method: 'post', path: `${root}/:id/voting-sessions`, who: managers, body: fields, run: create }),
    action({ method: 'put', path: `${path}/status`, who: managers, body: statusFields, run: setStatus }),
    { method: 'delete', path, who: managers, run: remove },
    action({ method: 'post', path: `${path}/vote`, who: followers, body: ballotFields, run: cast }),
  ],
}
