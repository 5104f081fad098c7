// What the families of a members' meeting share: who reaches it, and how its changes are told.
import { isOver, quorumOf, type RatQuorumStats } from '../../../src/cooperative/meeting/records.ts'
import { surplusOf } from '../../../src/cooperative/shu/rules.ts'
import { group, signedIn, where, type Viewer } from '../../engine/access.ts'
import { found, Refusal, type Answer, type Call } from '../../engine/action.ts'
import type { Row } from '../../engine/store.ts'
import type { Reader } from '../ledger.ts'
import { ownMember } from '../members/access.ts'

export const root = 'cooperative/rat'
export type Meeting = Row<'cooperative/rat'>

export const managers = 'cooperative.rat.manage'

/** Members from outside hold the right to view, too, but are not told who else attends. */
export const board = group(
  ({ user, can }) => user.role.name !== 'ANGGOTA_KOPERASI_EXTERNAL' && can('cooperative.rat.view', managers),
)

export const isActive = (viewer: Viewer) => ownMember(viewer)?.status === 'ACTIVE'

/** It is membership that admits to the meeting. */
export const followers = [board, where(signedIn, (_, viewer) => isActive(viewer))]

export const shuOf = (records: Reader, { year }: Meeting) => records.find('cooperative/shu-period', { year })[0]

export const activeMembers = (records: Reader) => records.find('cooperative/members', { status: 'ACTIVE' })

export function quorumStatsOf(records: Reader, { id, totalEligibleMembers }: Meeting): RatQuorumStats {
  const actualAttendance = records.find('cooperative/rat-attendance', { meetingId: id }).length
  const quorumTarget = quorumOf(totalEligibleMembers)
  const percentage = totalEligibleMembers ? Math.round((actualAttendance * 100) / totalEligibleMembers) : 0
  return {
    totalEligibleMembers,
    quorumTarget,
    actualAttendance,
    percentage,
    isQuorumReached: actualAttendance >= quorumTarget,
  }
}

/** Minutes and resolutions may be finished for so long after the session, though the profit be shared at once. */
const WEEK = 7 * 86_400_000

function isWrittenUp(records: Reader, { id: meetingId, closedAt }: Meeting) {
  const drafts = records.find('cooperative/rat-resolution', { meetingId, status: 'DRAFT' })
  return !drafts.length && Date.now() - Date.parse(closedAt ?? '1970-01-01') >= WEEK
}

/** As its quorum and its year's profit sharing make it. A closed year without a surplus has nothing to share. */
export function statusOf(records: Reader, meeting: Meeting) {
  const { status, kind } = meeting
  if (status !== 'REGISTRATION_OPEN' && status !== 'CLOSED') return status
  if (!quorumStatsOf(records, meeting).isQuorumReached) return status
  if (status === 'REGISTRATION_OPEN') return 'QUORUM_REACHED'
  const period = shuOf(records, meeting)
  const isSettled = period?.status === 'DISTRIBUTED' || (period?.status === 'APPROVED' && surplusOf(period) <= 0)
  return kind === 'RAT_TAHUNAN' && isSettled && isWrittenUp(records, meeting) ? 'RATIFIED' : status
}

export const meetingOf = ({ records, id, allowed }: Call) => allowed(records.get(root, id))

export function openMeeting(records: Reader, id: string) {
  const meeting = found(records.get(root, id))
  if (isOver(meeting.status)) throw new Refusal(409, 'Sidang sudah ditutup.')
  return meeting
}

export function unratifiedMeeting({ records, id }: Call) {
  const meeting = found(records.get(root, id))
  if (statusOf(records, meeting) === 'RATIFIED') throw new Refusal(409, 'Sidang sudah disahkan dan tidak dapat diubah.')
  return meeting
}

/** The row that the address names, if it is this meeting's. */
export function partOf<Part extends { meetingId: string }>({ id }: Call, part: Part | undefined) {
  return found(part?.meetingId === id ? part : undefined)
}

export const agendasOf = (records: Reader, meetingId: string) =>
  records.find('cooperative/rat-agenda', { meetingId }).sort((a, b) => a.order - b.order)

export function agendaIdIn(call: Call, agendaId?: string | null) {
  return agendaId ? partOf(call, call.records.get('cooperative/rat-agenda', agendaId)).id : null
}

export function tell({ announce }: Call, meetingId: string, type = 'RAT_MEETING_UPDATED'): Answer {
  announce('coop_rat_update', { type, meetingId }, followers)
  return { data: null }
}
