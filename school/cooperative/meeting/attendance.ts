/*
 * Records who attends a meeting and lets the desk look people up. A check-in resolves a card, a
 * number or an id to an active member, stores one row under the meeting's and the member's id, and
 * announces the arrival. The roster, the search and the member's own view look for that same row,
 * so its presence is what counts as attending. Names and numbers are not stored in it but joined
 * from the member on each read.
 */
import { isCheckInOpen, type RatRosterEntry } from '../../../src/cooperative/meeting/records.ts'
import { whose } from '../../attendance/gateDay.ts'
import { signedIn, where } from '../../engine/access.ts'
import {
  action,
  found,
  Refusal,
  text,
  type Answer,
  type Call,
  type CallWith,
  type Family,
} from '../../engine/action.ts'
import { is, texts } from '../../engine/body.ts'
import type { Records } from '../../engine/store.ts'
import { activeStaff } from '../../teachers/active.ts'
import { activeMember, ownMember } from '../members/access.ts'
import type { Member } from '../members/accounts.ts'
import { activeMembers, board, followers, managers, meetingOf, quorumStatsOf, root, tell } from './room.ts'
import { hasVoted } from './voters.ts'

const kind = 'cooperative/rat-attendance'
const path = `${root}/:id/attendance`

/**
 * An asker who is no member gives a key ending in "undefined", which no check-in writes, so the
 * result is empty.
 */
export const attendanceOf = (records: Records, meetingId: string, memberId?: string) =>
  records.get(kind, `${meetingId}:${memberId}`)

function lineOf({ records, id: meetingId }: Call, { id, memberNo, name, type }: Member): RatRosterEntry {
  const attendance = attendanceOf(records, meetingId, id)
  return {
    id,
    memberNo,
    name,
    type,
    isAttended: !!attendance,
    attendedAt: attendance?.checkInTime,
    method: attendance?.method,
  }
}

/** Who attended stays on the list after leaving the cooperative. Who joins after the session was not absent from it. */
function roster(call: Call): Answer {
  const { records } = call
  const { id, closedAt } = found(records.get(root, call.id))
  // While the meeting is open `closedAt` is null and every active member is awaited. Afterwards
  // only those registered up to the closing time are, by comparing the times as text.
  const wasAwaited = ({ status, createdAt }: Member) => status === 'ACTIVE' && (!closedAt || createdAt <= closedAt)
  const listed = records
    .find('cooperative/members')
    .filter((member) => wasAwaited(member) || attendanceOf(records, id, member.id))
  return { data: listed.map((member) => lineOf(call, member)) }
}

/** Members first, then those of the school who have not joined, so that the desk can tell them why not. */
function search(call: Call): Answer {
  const { records } = call
  const wanted = text(call.query.search).trim().toLowerCase()
  // Fewer than two characters fit nobody, so a short search answers with an empty list and not
  // with everyone.
  const fits = (...words: unknown[]) =>
    wanted.length >= 2 && words.some((word) => text(word).toLowerCase().includes(wanted))
  const members = activeMembers(records)
  // Built from active members only, so a person whose membership has ended is listed among the
  // others with `isMember: false`.
  const joined = new Set(members.flatMap(({ siswaId, guruId }) => [siswaId, guruId]))
  const detailOf = (kelasId: unknown) => records.get('academic/kelas', kelasId)?.nama_kelas ?? 'Siswa'
  const others = [
    ...activeStaff(records).map(({ id, nama_guru }) => ({ id, name: nama_guru, detail: 'Guru / Staf' })),
    ...records
      .find('academic/siswa', { status: 'AKTIF' })
      .map(({ id, nama_siswa, kelas_id }) => ({ id, name: nama_siswa, detail: detailOf(kelas_id) })),
  ]
  const lines = [
    ...members
      .filter(({ name, memberNo, identityNo }) => fits(name, memberNo, identityNo))
      .map((member) => ({
        ...lineOf(call, member),
        detail: others.find(({ id }) => id === (member.siswaId ?? member.guruId))?.detail,
      })),
    ...others.filter(({ id, name }) => !joined.has(id) && fits(name)).map((person) => ({ ...person, isMember: false })),
  ]
  // The limit cuts from the end, so matching members take the eight places before anybody else.
  return { data: lines.slice(0, 8) }
}

/**
 * The order decides which member wins: the number as given, then in capitals, then the identity
 * number, and last the owner of the card. The owner is looked up beforehand because the refusal
 * also depends on it: a known person who has not joined gets a different message from an unknown
 * code.
 */
function memberIdOf(records: Records, code: string) {
  const members = (match: Partial<Member>) => records.find('cooperative/members', match)[0]
  const { siswa, guru } = whose(records, code)
  const member =
    members({ memberNo: code }) ??
    members({ memberNo: code.toUpperCase() }) ??
    members({ identityNo: code }) ??
    (siswa ? members({ siswaId: siswa.id }) : guru && members({ guruId: guru.id }))
  if (member) return member.id
  throw new Refusal(
    404,
    siswa || guru ? 'Pemilik kartu ini belum menjadi anggota koperasi.' : 'Kartu atau nomor anggota tidak dikenali.',
  )
}

const fields = { memberId: is.id, method: is.oneOf('MANUAL', 'MANUAL_OPERATOR'), ...texts('rfid', 'identifier') }

function checkIn(call: CallWith<typeof fields>): Answer {
  const { records, id: meetingId, body, announce } = call
  const meeting = found(records.get(root, meetingId))
  if (!isCheckInOpen(meeting.status)) {
    throw new Refusal(409, 'Presensi sidang belum dibuka oleh pimpinan atau telah selesai.')
  }
  const code = text(body.rfid || body.identifier).trim()
  // A given `memberId` wins, and the code is then not looked up at all. Either way the member has
  // to be active.
  const { id, name, memberNo, type } = activeMember(records, body.memberId ?? memberIdOf(records, code))
  const member = { id, displayName: name, memberNo, type }
  const known = attendanceOf(records, meetingId, id)
  const method = body.rfid ? 'RFID' : (body.method ?? 'IDENTIFIER')
  // A repeated check-in keeps the first time and method, writes and announces nothing, and still
  // answers with success.
  const attendance = known ?? {
    id: `${meetingId}:${id}`,
    meetingId,
    memberId: id,
    checkInTime: new Date().toISOString(),
    method,
  }
  if (!known) {
    records.put(kind, attendance)
    const arrival = { type: 'RAT_ATTENDANCE_RECORDED', meetingId, member, attendanceId: attendance.id, method }
    // Goes to the board and to the one who has just arrived, not to every signed-in user.
    announce('coop_rat_update', arrival, [board, where(signedIn, (_, viewer) => ownMember(viewer)?.id === id)])
    const { actualAttendance, quorumTarget } = quorumStatsOf(records, meeting)
    // Equality lets only the arrival that reaches the target trigger `tell`. With a target of 3,
    // the third does and the fourth does not.
    if (actualAttendance === quorumTarget) tell(call, meetingId)
  }
  return { bare: { success: true, data: attendance, alreadyAttended: !!known, member } }
}

function own(call: Call): Answer {
  const { records } = call
  const meetingId = meetingOf(call).id
  const memberId = ownMember(call)?.id
  const attendance = attendanceOf(records, meetingId, memberId)
  if (!attendance) return { data: null }
  // Lists the votes in which the member has taken part; the choice made is not among the data.
  const votedSessionIds = records
    .find('cooperative/rat-vote', { meetingId })
    .map(({ id }) => id)
    .filter((id) => hasVoted(records, id, memberId))
  return { data: { ...attendance, votedSessionIds } }
}

export const attendance: Family = {
  actions: [
    { method: 'get', path: `${path}/roster`, who: board, run: roster },
    { method: 'get', path: `${path}/search`, who: managers, run: search },
    { method: 'get', path: `${path}/me`, who: followers, run: own },
    action({ method: 'post', path, who: managers, body: fields, run: checkIn }),
  ],
}
