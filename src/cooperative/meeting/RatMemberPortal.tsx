/*
 * Shows one meeting to a member: their own attendance first, then the votes, the quorum and the
 * agenda. The attendance record and the list of voted sessions come from one query, and each
 * voting panel reads both to decide between ballot, receipt and tally. A fresh vote is kept
 * locally in its panel, so the view changes without waiting for that query.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { formatJamZona } from '@/core/zoned'
import { HubCard } from '@/ui/cards/Hub'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'

import { Ballot, BallotReceipt } from './Ballot'
import { ratQueries } from './queries'
import { RatAgendaSection } from './RatAgendaSection'
import { RatQuorumPanel } from './RatQuorumPanel'
import {
  isCheckInOpen,
  isOver,
  type RatMeetingDetail,
  type RatOwnAttendance,
  type RatVotingSession,
  type VoteReceipt,
} from './rules'
import { MemberVoteResults, VoteStatus } from './VoteResults'
import { useCastBallot } from './writes'

/** The meeting as a member follows it: the running vote comes first. */
export default function RatMemberPortal({ meeting }: { meeting: RatMeetingDetail }) {
  const own = useQuery(ratQueries.ownAttendance(meeting.id))
  const standing = own.data
  if (!standing) return <Reading query={own} name="Presensi Anda" />
  // Running votes come before closed ones, and any other status is left out: closed A and active B
  // give B, A. Within a status the given order stays.
  const votes = ['ACTIVE', 'CLOSED'].flatMap((wanted) =>
    meeting.votingSessions.filter(({ status }) => status === wanted),
  )
  return (
    <>
      <FailedRead query={own} name="Presensi Anda" />
      {standing.attendance ? (
        <AppAlert variant="success" className="max-lg:mx-gutter">
          Kehadiran Anda tercatat pukul {formatJamZona(standing.attendance.checkInTime)}.
        </AppAlert>
      ) : (
        <AppAlert variant={isCheckInOpen(meeting.status) ? 'warning' : 'info'} className="max-lg:mx-gutter">
          {absenceText(meeting.status)}
        </AppAlert>
      )}
      {votes.map((session) => (
        <RatMemberVotingPanel key={session.id} session={session} own={standing} />
      ))}
      <RatQuorumPanel currentMeeting={meeting} quorumData={meeting.quorumStats} />
      <RatAgendaSection meeting={meeting} />
    </>
  )
}

/**
 * The ended case goes first, so a finished meeting is not described as not yet open.
 */
function absenceText(status?: string) {
  if (isOver(status)) return 'Anda tidak tercatat hadir pada sidang ini.'
  return isCheckInOpen(status)
    ? 'Anda belum tercatat hadir. Hubungi meja presensi agar dapat memberikan suara.'
    : 'Presensi sidang belum dibuka.'
}

function RatMemberVotingPanel({ session, own }: { session: RatVotingSession; own: RatOwnAttendance }) {
  const cast = useCastBallot(session.id)
  const [receipt, setReceipt] = useState<VoteReceipt>()
  // The receipt covers the time until `votedSessionIds` includes this session; after a reload only
  // the list is left, and a plain sentence replaces the receipt.
  const hasVoted = !!receipt || own.votedSessionIds.includes(session.id)
  // The ballot needs all three: a running session, recorded attendance and no vote yet. If only
  // attendance is lacking, a hint takes its place.
  const isDue = session.status === 'ACTIVE' && !!own.attendance && !hasVoted
  return (
    <HubCard
      title={
        <h3 className="py-2 font-semibold wrap-break-word">
          {session.title} <VoteStatus status={session.status} />
        </h3>
      }
      bodyClassName="grid grid-cols-1 gap-3"
    >
      {session.description && <p className="text-muted">{session.description}</p>}
      {receipt && <BallotReceipt session={session} receipt={receipt} />}
      {hasVoted && !receipt && <p>Anda sudah memberikan suara.</p>}
      {isDue && <Ballot session={session} cast={cast} onCast={setReceipt} />}
      {/* Who has yet to vote is not swayed by the tally. */}
      {(hasVoted || session.status === 'CLOSED') && <MemberVoteResults session={session} />}
      {session.status === 'ACTIVE' && !own.attendance && <p>Surat suara tampil setelah kehadiran Anda tercatat.</p>}
    </HubCard>
  )
}
