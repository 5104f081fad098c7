import type {
  RatAgendaItem,
  RatMeeting,
  RatMeetingStatus,
  RatMinute,
  RatResolution,
  RatVotingSession,
} from '../../../src/cooperative/meeting/records.ts'

type OfMeeting = { meetingId: string }

declare module '../../engine/kinds.ts' {
  interface Kinds {
    'cooperative/rat': Omit<RatMeeting, 'actualAttendance' | 'quorumTarget'> & {
      status: RatMeetingStatus
      closedAt: string | null
    }
    'cooperative/rat-agenda': RatAgendaItem & OfMeeting
    /** Its id is the meeting's and the member's. */
    'cooperative/rat-attendance': Record<'id' | 'meetingId' | 'memberId' | 'checkInTime' | 'method', string>
    /** What was chosen stands here alone, as a count for each option. */
    'cooperative/rat-vote': Omit<RatVotingSession, 'totalVotes'>
    /** Its id is the vote's. No address gives it out. */
    'cooperative/rat-vote-key': { id: string; key: string }
    /** That somebody has voted: a `voterMark`, and neither name, choice nor time. */
    'cooperative/rat-voter': { id: string }
    'cooperative/rat-resolution': RatResolution & OfMeeting
    'cooperative/rat-minute': Omit<RatMinute, 'agenda'> & OfMeeting & { agendaId: string | null }
  }
}
