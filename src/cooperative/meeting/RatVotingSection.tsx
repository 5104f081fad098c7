/*
 * Lists the voting sessions of a meeting with their results and the actions open to the current
 * user. The section receives its data and permissions as props and passes them on to a card per
 * session. Votes, status changes and deletions are reported to the parent through callbacks;
 * nothing is saved or changed here. What a card offers follows from the session's status, the
 * user's rights and whether they have voted.
 */
import { Plus, Trash2, Tv, Vote } from 'lucide-react'

import { HubCard } from '@/ui/cards/Hub'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Notice } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import type { RatVotingSession, RatVotingStatus } from './rules'
import { wrappingHead } from './styles'
import { VoteResults, VoteStatus } from './VoteResults'

/**
 * isUpdatingStatus is a single flag for the whole section, so during one update the status button
 * of each card that has one shows as loading. votedSessionIds holds the current user's votes,
 * matched by session id.
 */
type Props = {
  votingSessions: RatVotingSession[]
  canManage: boolean
  canVote: boolean
  votedSessionIds: string[]
  totalPresentMembers?: number
  totalEligibleMembers?: number
  onOpenCreateSession: () => void
  onSelectVoteSession: (session: RatVotingSession) => void
  onUpdateSessionStatus: (session: RatVotingSession, status: RatVotingStatus) => void
  onDeleteSession: (session: RatVotingSession) => void
  onOpenTvDisplay?: () => void
  isUpdatingStatus: boolean
}

/**
 * Without onOpenTvDisplay the screen button is left out. Creating a session is offered in the
 * header and again in the empty notice, both for managers only.
 */
export function RatVotingSection(props: Props) {
  const { votingSessions, canManage, onOpenCreateSession, onOpenTvDisplay } = props
  return (
    <>
      <div className="flex flex-wrap items-center gap-2 max-lg:px-gutter">
        <div className="min-w-0 grow basis-80">
          <h3 className="font-semibold">Pusat Kendali e-Voting Sidang (One Member One Vote)</h3>
          <p className="text-sm text-muted">
            Monitor perolehan suara secara langsung, pantau tingkat partisipasi peserta hadir, dan sahkan hasil resmi
            pemungutan suara ke dalam Berita Acara TAP RAT.
          </p>
        </div>
        {onOpenTvDisplay && (
          <AppButton variant="outline" onClick={onOpenTvDisplay}>
            <Tv aria-hidden /> Layar TV / Proyektor
          </AppButton>
        )}
        {canManage && (
          <AppButton variant="outline" onClick={onOpenCreateSession}>
            <Plus aria-hidden /> Buka Sesi Voting Baru
          </AppButton>
        )}
      </div>
      {votingSessions.map((session) => (
        <SessionCard key={session.id} {...props} session={session} />
      ))}
      {!votingSessions.length && (
        <Card>
          <Notice icon={Vote} title="Belum ada sesi pemungutan suara yang diagendakan.">
            {canManage && <AppButton onClick={onOpenCreateSession}>Buka Sesi Voting Baru Sekarang</AppButton>}
          </Notice>
        </Card>
      )}
    </>
  )
}

/**
 * Missing member counts become 0, so the participation line still reads as a number.
 */
function SessionCard({
  session,
  canManage,
  totalPresentMembers = 0,
  totalEligibleMembers = 0,
  ...props
}: Props & { session: RatVotingSession }) {
  const { title, status, totalVotes } = session
  // Hides the vote button and shows "Anda sudah memilih" instead. The value changes only when the
  // parent passes a new list of ids.
  const hasVoted = props.votedSessionIds.includes(session.id)
  // Voting needs an active session, the right to vote and no earlier vote. For managers the status
  // button runs one way: an active session can be closed, one not yet active can be started, and a
  // closed one has no button, so it cannot be reopened here. Deletion is offered only while no
  // votes have been cast, so a session with even 1 vote keeps its record.
  return (
    <HubCard
      title={
        <h4 className="font-semibold wrap-break-word">
          {title} <VoteStatus status={status} />
        </h4>
      }
      headerClassName={wrappingHead}
      bodyClassName="grid grid-cols-1 gap-3"
      headerAction={
        <div className="flex flex-wrap items-center gap-2">
          {hasVoted && <span className="text-sm text-muted">Anda sudah memilih</span>}
          {status === 'ACTIVE' && props.canVote && !hasVoted && (
            <AppButton size="sm" onClick={() => props.onSelectVoteSession(session)}>
              Beri Suara
            </AppButton>
          )}
          {canManage && status !== 'CLOSED' && (
            <AppButton
              variant="outline"
              size="sm"
              isLoading={props.isUpdatingStatus}
              onClick={() => props.onUpdateSessionStatus(session, status === 'ACTIVE' ? 'CLOSED' : 'ACTIVE')}
            >
              {status === 'ACTIVE' ? 'Tutup Voting' : 'Mulai Voting'}
            </AppButton>
          )}
          {canManage && !totalVotes && (
            <IconButton small icon={Trash2} label={`Hapus ${title}`} onClick={() => props.onDeleteSession(session)} />
          )}
        </div>
      }
    >
      {session.description && <p className="text-muted">{session.description}</p>}
      <VoteResults session={session} />
      <p className="text-sm text-muted">
        Partisipasi: {totalVotes} suara dari {totalPresentMembers} anggota hadir ({totalEligibleMembers} berhak suara)
      </p>
    </HubCard>
  )
}
