export type RatMeetingKind = 'RAT_TAHUNAN' | 'RAPAT_LUAR_BIASA' | 'RAPBK'
export type RatMeetingFormat = 'HYBRID' | 'OFFLINE' | 'ONLINE'
export type RatMeetingStatus =
  | 'DRAFT'
  | 'SCHEDULED'
  | 'REGISTRATION_OPEN'
  | 'QUORUM_REACHED'
  | 'IN_SESSION'
  | 'CLOSED'
  | 'RATIFIED'

export const isCheckInOpen = (status?: string) =>
  status === 'REGISTRATION_OPEN' || status === 'QUORUM_REACHED' || status === 'IN_SESSION'

export const isOver = (status?: string) => status === 'CLOSED' || status === 'RATIFIED'

type QuorumFigures = Record<'totalEligibleMembers' | 'quorumTarget' | 'actualAttendance', number>

export type RatQuorumStats = QuorumFigures & { percentage: number; isQuorumReached: boolean }

/** Half of the members, and one. */
export const quorumOf = (members: number) => Math.floor(Math.max(members, 0) / 2) + 1

export type RatMeeting = QuorumFigures & {
  id: string
  title: string
  kind: RatMeetingKind
  format: RatMeetingFormat
  year: number
  meetingDate: string
  location: string
  /** The special clause of its rules of procedure. */
  description?: string | null
  status?: RatMeetingStatus
}

export type RatMeetingDetail = RatMeeting & {
  quorumStats?: RatQuorumStats
  agendas: RatAgendaItem[]
  votingSessions: RatVotingSession[]
  resolutions: RatResolution[]
  minutes: RatMinute[]
  attendances?: RatAttendance[]
  closedAt?: string | null
}

export type RatAttendance = {
  memberId: string
  Member?: { memberNo?: string; name?: string } | null
  checkInTime: string
  method?: string | null
}

export type RatRosterEntry = {
  id: string
  memberNo: string
  name: string
  type: string
  isAttended: boolean
  attendedAt?: string | null
  method?: string | null
  // Only in the scanner's search list.
  isMember?: boolean
  detail?: string
}

export type RatCheckIn =
  | { rfid: string }
  | { identifier: string }
  | { memberId: string; method: 'MANUAL' | 'MANUAL_OPERATOR' }

/** That somebody has voted is known; what they chose is not. */
export type RatOwnAttendance = { attendance: RatAttendance | null; votedSessionIds: string[] }

export type RatAgendaStatus = 'PENDING' | 'IN_PROGRESS' | 'COMPLETED'

export type RatAgendaItem = {
  id: string
  /** May carry tags: show it through `stripAgendaTags`. */
  title: string
  order: number
  presenter?: string | null
  durationMinutes: number
  status?: RatAgendaStatus
  isCompleted?: boolean
}

export type RatVotingOption = {
  id: string
  title: string
  label?: string | null
  description?: string | null
  voteCount: number
}

export type RatVotingStatus = 'DRAFT' | 'ACTIVE' | 'CLOSED'

export type RatVotingSession = {
  id: string
  meetingId: string
  agendaId?: string | null
  title: string
  description?: string | null
  status: RatVotingStatus
  options: RatVotingOption[]
  /** The sum of the options' counts, unless the server sends its own. */
  totalVotes: number
}

export type RatResolutionStatus = 'DRAFT' | 'PASSED' | 'AMENDED' | 'REJECTED'

export type RatResolution = {
  id: string
  agendaId?: string | null
  resolutionNo: string
  subject: string
  summary: string
  status: RatResolutionStatus
  documentUrl?: string | null
  /** Other names for `resolutionNo` and `subject`, which the proceedings prefer. */
  number?: string
  title?: string
}

export const MINUTE_CATEGORIES = ['REPORT', 'QUESTION', 'RESPONSE', 'PROPOSAL', 'DECISION', 'NOTE'] as const
export type RatMinuteCategory = (typeof MINUTE_CATEGORIES)[number]

export type RatMinute = {
  id: string
  category: RatMinuteCategory
  /** Absent for notes of the general plenary. */
  agenda?: RatAgendaItem | null
  topic: string
  content: string
} & Partial<Record<'timeRecord' | 'speakerName' | 'speakerRole' | 'actionItem', string | null>>

export type RatClosureReadiness = {
  /** One that blocks keeps the meeting from being closed; the others only warn. */
  checks: { label: string; passed: boolean; blocks: boolean }[]
  /** The profit sharing of the meeting's year, where it has a period. */
  shu: { id: string; year: number; status: string; surplus: number } | null
}
