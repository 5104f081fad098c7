/*
 * Gathers the requests about cooperative meetings in one object, ratApi. Paths are built by one
 * helper, and adding or changing an entry of a meeting goes through another that picks the method
 * by whether there is an id. Answers are mostly passed on as they come, but a single meeting gets
 * empty lists where it has none and its voting sessions get numeric counts. The module keeps no
 * state, so each call stands alone.
 */
import type { CoopMember } from '@/cooperative/members/rules'
import { getList } from '@/core/lists'
import { getRecord } from '@/core/records'
import { apiRequest, orNull } from '@/core/request'

import {
  totalVotes,
  type RatAgendaItem,
  type RatAgendaStatus,
  type RatAttendance,
  type RatCheckIn,
  type RatClosureReadiness,
  type RatMeeting,
  type RatMeetingDetail,
  type RatMeetingStatus,
  type RatMinute,
  type RatOwnAttendance,
  type RatQuorumStats,
  type RatResolution,
  type RatRosterEntry,
  type RatVotingSession,
  type RatVotingStatus,
} from './rules'

const root = '/cooperative/rat'
/**
 * Drops undefined steps before encoding, which lets save use one expression for both cases: with
 * an agenda id the path ends in that id, without one it ends in "agendas". Encoding keeps a slash
 * inside an id from becoming another step, so "a/b" turns into "a%2Fb".
 */
const at = (...steps: (string | undefined)[]) =>
  [root, ...steps.filter((step) => step !== undefined).map(encodeURIComponent)].join('/')
const read = <Data>(...steps: string[]) => getRecord<Data>(at(...steps))

/** Changes the record with this id, or adds one. */
const save = (meetingId: string, list: string, id: string | undefined, data: object, proposed?: object) =>
  apiRequest(id ? 'put' : 'post', at(meetingId, list, id), { data, proposed: { ...proposed } })

/**
 * Makes the counts numbers before totalVotes gets them: "12" becomes 12, and a missing or
 * unreadable count becomes 0. A total that the server sent is kept even when it is 0; the options
 * are totalled only where it is null or absent.
 */
function cleanSession(raw: RatVotingSession): RatVotingSession {
  const options = raw.options.map((option) => ({ ...option, voteCount: Number(option.voteCount) || 0 }))
  return { ...raw, options, totalVotes: raw.totalVotes ?? totalVotes(options) }
}

type NewMeeting = Pick<RatMeeting, 'title' | 'kind' | 'format' | 'year' | 'meetingDate' | 'location' | 'description'>
/**
 * Also used for adding, where orderIndex may be left out.
 */
export type AgendaValues = Pick<RatAgendaItem, 'title' | 'presenter' | 'durationMinutes'> & { orderIndex?: number }
export type ResolutionValues = Pick<RatResolution, 'resolutionNo' | 'subject' | 'summary' | 'status' | 'documentUrl'>
export type MinuteValues = Omit<RatMinute, 'id' | 'agenda'> & { agendaId: string }
/**
 * Options carry only their wording. Ids and counts are not part of what is sent.
 */
export type VoteValues = Pick<RatVotingSession, 'title' | 'description' | 'agendaId'> & {
  options: { title: string; description: string }[]
}
type CheckInAnswer = { alreadyAttended?: boolean; member?: Partial<CoopMember> | null }

export const ratApi = {
  /** The latest first. */
  list: async () =>
    (await getList<RatMeeting>(root)).sort((a, b) => Date.parse(b.meetingDate) - Date.parse(a.meetingDate)),
  get: async (id: string): Promise<RatMeetingDetail> => {
    // The sessions are taken out first because they need cleaning. The empty lists are spread
    // before the meeting, so lists in the answer replace them and absent ones stay empty, which
    // lets screens go through them without checking.
    const { votingSessions = [], ...meeting } = await read<RatMeeting & Partial<RatMeetingDetail>>(id)
    const lists = { agendas: [], resolutions: [], minutes: [] }
    return { ...lists, ...meeting, votingSessions: votingSessions.map(cleanSession) }
  },
  create: async (data: NewMeeting) => (await apiRequest<RatMeeting>('post', root, { data })).data.id,
  setStatus: (id: string, status: RatMeetingStatus) => apiRequest('put', at(id, 'status'), { data: { status } }),
  saveRules: (id: string, description: string) => apiRequest('put', at(id, 'rules'), { data: { description } }),
  quorum: (id: string) => read<RatQuorumStats>(id, 'quorum'),
  resyncQuorum: (id: string) => apiRequest('post', at(id, 'quorum', 'resync'), { repeatable: true }),
  closureReadiness: (id: string) => read<RatClosureReadiness>(id, 'closure-readiness'),
  /** The meeting as its papers have it. What it leaves out is as on the screen. */
  officialDossier: (id: string) => read<Partial<RatMeetingDetail>>(id, 'official-dossier'),

  roster: (id: string) => getList<RatRosterEntry>(at(id, 'attendance', 'roster')),
  searchPeople: (id: string, search: string) =>
    getList<RatRosterEntry>(at(id, 'attendance', 'search'), { params: { search } }),
  /** Where it does not say what was voted on, a second ballot is refused. */
  ownAttendance: async (id: string): Promise<RatOwnAttendance> => {
    type Answer = (RatAttendance & { votedSessionIds?: string[] }) | null
    // orNull is the second argument of then, so it deals with a failed request and not with an
    // error in the first handler. When it gives null, the member has no attendance and an empty
    // list of votes.
    const own = await apiRequest<Answer>('get', at(id, 'attendance', 'me')).then(({ data }) => data, orNull)
    return { attendance: own, votedSessionIds: own?.votedSessionIds ?? [] }
  },
  // What it found stands beside `data`.
  checkIn: async (id: string, data: RatCheckIn) =>
    (await apiRequest('post', at(id, 'attendance'), { data })) as CheckInAnswer,

  // Takes either the item's values or its status alone; both go to the same path.
  saveAgenda: (id: string, agendaId: string | undefined, data: AgendaValues | { status: RatAgendaStatus }) =>
    save(id, 'agendas', agendaId, data),
  removeAgenda: (id: string, agendaId: string) => apiRequest('delete', at(id, 'agendas', agendaId)),
  presetAgendas: (id: string, forceReset: boolean) =>
    apiRequest('post', at(id, 'agendas', 'preset'), { event: true, data: { forceReset } }),
  draftResolution: (id: string, agendaId: string) =>
    apiRequest('post', at(id, 'agendas', agendaId, 'generate-resolution')),

  saveResolution: (id: string, resolutionId: string | undefined, data: ResolutionValues) =>
    save(id, 'resolutions', resolutionId, data),
  removeResolution: (id: string, resolutionId: string) => apiRequest('delete', at(id, 'resolutions', resolutionId)),
  presetResolutions: (id: string, forceReset: boolean) =>
    apiRequest('post', at(id, 'resolutions', 'preset'), { event: true, data: { forceReset } }),

  // The one caller of save that hands over `proposed`. For the others the spread of undefined
  // gives an empty object.
  saveMinute: (id: string, minuteId: string | undefined, data: MinuteValues, proposed: Partial<MinuteValues>) =>
    save(id, 'minutes', minuteId, data, proposed),
  removeMinute: (id: string, minuteId: string) => apiRequest('delete', at(id, 'minutes', minuteId)),

  createVote: (id: string, data: VoteValues) => save(id, 'voting-sessions', undefined, data),
  // Running a session needs only its own id: "voting-sessions" stands where other paths have the
  // meeting's id. Creating one goes through the meeting.
  setVoteStatus: (sessionId: string, status: RatVotingStatus) =>
    apiRequest('put', at('voting-sessions', sessionId, 'status'), { data: { status } }),
  removeVote: (sessionId: string) => apiRequest('delete', at('voting-sessions', sessionId)),
  vote: (sessionId: string, optionId: string) =>
    apiRequest('post', at('voting-sessions', sessionId, 'vote'), { data: { optionId } }),
}
