/*
 * Puts a meeting's quorum panel above four tabs and opens every dialog those sections ask for. The
 * sections do not open dialogs themselves: they call back, the callback stores a Dialog value, and
 * the matching modal is rendered at the bottom with the data that value carries. Rights are worked
 * out here from the caller's flags, the meeting status and the member's own attendance, then
 * passed down as booleans or as handlers left undefined. Status changes, quorum recounts and vote
 * changes run straight from here without a form.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, useState } from 'react'

import { TabSwitcher } from '@/ui/controls/Tabs'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { OnDemand } from '@/ui/form/OnDemand'

import { ratQueries, refreshMeeting } from './queries'
import { RatAgendaSection } from './RatAgendaSection'
import { RatAttendanceSection } from './RatAttendanceSection'
import { RatMinuteTimeline } from './RatMinuteTimeline'
import { RatQuorumPanel } from './RatQuorumPanel'
import { RatVotingSection } from './RatVotingSection'
import {
  isAnnual,
  isOver,
  type RatAgendaItem,
  type RatMeetingDetail,
  type RatMinute,
  type RatResolution,
  type RatVotingSession,
} from './rules'
import { useAdvanceMeeting, useRemoveVote, useResyncQuorum, useSetVoteStatus } from './writes'

/**
 * The dialogs are loaded on first use, so their code does not weigh on opening the meeting. Each
 * module needs a default export for this, and each modal has to be rendered inside OnDemand below.
 */
const AddResolutionModal = lazy(() => import('./AddResolutionModal'))
const AgendaFormModal = lazy(() => import('./AgendaFormModal'))
const CastVoteModal = lazy(() => import('./CastVoteModal'))
const CreateVotingSessionModal = lazy(() => import('./CreateVotingSessionModal'))
const EditRulesModal = lazy(() => import('./EditRulesModal'))
const MinuteFormModal = lazy(() => import('./MinuteFormModal'))
const RatClosureWizardModal = lazy(() => import('./RatClosureWizardModal'))
const RatProceedingsPrintModal = lazy(() => import('./RatProceedingsPrintModal'))
const RatTvDisplayModal = lazy(() => import('./RatTvDisplayModal'))

const tabs = [
  { id: 'agenda', label: 'Agenda' },
  { id: 'attendance', label: 'Presensi' },
  { id: 'voting', label: 'e-Voting' },
  { id: 'minutes', label: 'Notulensi' },
] as const

/**
 * The name picks the modal, and the other fields are what that modal needs. Having one value
 * instead of a flag per dialog means two can't be open at once. An optional record separates
 * editing from adding: a resolution present is edited, a missing one is new.
 */
type Dialog =
  | { name: 'rules' | 'closure' | 'proceedings' | 'display' }
  | { name: 'agenda' | 'vote'; agenda?: RatAgendaItem }
  | { name: 'minute'; agenda?: RatAgendaItem; minute?: RatMinute }
  | { name: 'resolution'; resolution?: RatResolution }
  | { name: 'ballot'; session: RatVotingSession }

type Props = { meeting: RatMeetingDetail; canManage: boolean; isMember: boolean }

/** The meeting as the board runs it. */
export default function MeetingRoom({ meeting, canManage, isMember }: Props) {
  // Until quorumStats is there, the voting tab takes its member counts from the meeting itself,
  // which has fields of the same names.
  const { id: meetingId, status, quorumStats } = meeting
  const [tab, setTab] = useState<(typeof tabs)[number]['id']>('agenda')
  // Undefined means that no dialog is open, so closing is setting it back to undefined.
  const [dialog, open] = useState<Dialog>()
  // Asked for only when the viewer is a member. For others the query stays disabled, which leaves
  // them without attendance and so without a ballot.
  const own = useQuery({ ...ratQueries.ownAttendance(meetingId), enabled: isMember })
  const advance = useAdvanceMeeting(meetingId)
  const resync = useResyncQuorum()
  // Shared by two paths: opening and other changes call it directly, while closing goes through
  // the confirmation below. Both feed the same pending flag to the voting tab.
  const setVoteStatus = useSetVoteStatus()
  // Closing a vote can't be undone, so it is asked about first. The wrapper gives useRowAction the
  // mutateAsync it expects, takes the id from the session in the row and fixes the status to
  // CLOSED, so the same session also supplies the title shown in the question.
  const closeVote = useRowAction(
    { mutateAsync: ({ id }: RatVotingSession) => setVoteStatus.mutateAsync({ id, status: 'CLOSED' }) },
    ({ title }) => ({
      title: 'Tutup pemungutan suara?',
      message: `"${title}" tidak menerima suara lagi dan tidak dapat dibuka kembali.`,
      confirmText: 'Ya, Tutup',
      style: 'warning',
    }),
  )
  // Here the mutation fits as it is, since it takes the whole session.
  const removeVote = useRowAction<RatVotingSession>(useRemoveVote(), ({ title }) => ({
    title: 'Hapus sesi voting?',
    message: `"${title}" akan dihapus.`,
    confirmText: 'Ya, Hapus',
    style: 'danger',
  }))
  // Minutes and resolutions may be finished after the session, until it is ratified.
  const canEdit = canManage && status !== 'RATIFIED'
  // Being a member is not enough: the member's own attendance must have been loaded and be
  // present. While the query is loading, canVote is false and the agenda tab gets no handler for
  // casting a vote.
  const canVote = !!own.data?.attendance
  // Falls back to an empty list while nothing is loaded, so the sections can search it without a
  // check.
  const votedSessionIds = own.data?.votedSessionIds ?? []
  // Both the agenda and the voting tab open the ballot this way. The dialog keeps the session
  // object it was given at the click.
  const openBallot = (session: RatVotingSession) => open({ name: 'ballot', session })
  // The props common to all the modals, spread into each one. isOpen can be fixed to true because
  // a modal is mounted only while its name is the current one; closing unmounts it, and its local
  // state, such as a ballot receipt, goes with it.
  const shown = { isOpen: true, meetingId, onClose: () => open(undefined) }

  return (
    <>
      <RatQuorumPanel
        currentMeeting={meeting}
        quorumData={quorumStats}
        canManage={canManage}
        onLifecycleAdvance={(next, label) => advance.mutate({ status: next, label })}
        isAdvancingLifecycle={advance.isPending}
        // Only the annual meeting shares a profit.
        onOpenClosureWizard={isAnnual(meeting) || !isOver(status) ? () => open({ name: 'closure' }) : undefined}
        onResyncQuorum={() => resync.mutate(meetingId)}
        isResyncingQuorum={resync.isPending}
      />
      <FailedRead query={own} name="Presensi Anda" />
      <TabSwitcher
        aria-label="Bagian sidang"
        className="max-lg:mx-gutter"
        options={tabs}
        value={tab}
        onChange={setTab}
      />
      {tab === 'agenda' && (
        <RatAgendaSection
          meeting={meeting}
          canManage={canEdit}
          onOpenAddAgenda={() => open({ name: 'agenda' })}
          onEditAgenda={(agenda) => open({ name: 'agenda', agenda })}
          onOpenAddResolution={() => open({ name: 'resolution' })}
          onEditResolution={(resolution) => open({ name: 'resolution', resolution })}
          onOpenEditRules={isOver(status) ? undefined : () => open({ name: 'rules' })}
          onOpenCreateVoting={(agenda) => open({ name: 'vote', agenda })}
          onOpenCastVote={canVote ? openBallot : undefined}
          onOpenAddMinute={(agenda) => open({ name: 'minute', agenda })}
          votedSessionIds={votedSessionIds}
        />
      )}
      {tab === 'attendance' && (
        <RatAttendanceSection
          meetingId={meetingId}
          meetingStatus={status}
          attendances={meeting.attendances}
          quorumStats={quorumStats}
          canManage={canManage}
          onAttendanceRecorded={() => refreshMeeting(meetingId, 'RAT_ATTENDANCE_RECORDED')}
        />
      )}
      {tab === 'voting' && (
        <RatVotingSection
          votingSessions={meeting.votingSessions}
          canManage={canManage && !isOver(status)}
          canVote={canVote}
          votedSessionIds={votedSessionIds}
          totalPresentMembers={(quorumStats ?? meeting).actualAttendance}
          totalEligibleMembers={(quorumStats ?? meeting).totalEligibleMembers}
          onOpenCreateSession={() => open({ name: 'vote' })}
          onSelectVoteSession={openBallot}
          onUpdateSessionStatus={(session, next) =>
            next === 'CLOSED' ? closeVote.run(session) : setVoteStatus.mutate({ id: session.id, status: next })
          }
          onDeleteSession={removeVote.run}
          onOpenTvDisplay={() => open({ name: 'display' })}
          isUpdatingStatus={setVoteStatus.isPending}
        />
      )}
      {tab === 'minutes' && (
        <RatMinuteTimeline
          meetingId={meetingId}
          minutes={meeting.minutes}
          canManage={canEdit}
          onEdit={(minute) => open({ name: 'minute', minute })}
          onPrint={() => open({ name: 'proceedings' })}
        />
      )}
      <OnDemand>
        {dialog?.name === 'agenda' && <AgendaFormModal {...shown} agenda={dialog.agenda} />}
        {dialog?.name === 'vote' && (
          <CreateVotingSessionModal {...shown} agendas={meeting.agendas} agenda={dialog.agenda} />
        )}
        {dialog?.name === 'ballot' && <CastVoteModal {...shown} session={dialog.session} />}
        {dialog?.name === 'resolution' && <AddResolutionModal {...shown} initialData={dialog.resolution} />}
        {dialog?.name === 'minute' && (
          <MinuteFormModal {...shown} agendas={meeting.agendas} agenda={dialog.agenda} minute={dialog.minute} />
        )}
        {dialog?.name === 'rules' && <EditRulesModal {...shown} meeting={meeting} />}
        {dialog?.name === 'proceedings' && <RatProceedingsPrintModal {...shown} />}
        {dialog?.name === 'display' && <RatTvDisplayModal {...shown} meeting={meeting} />}
        {dialog?.name === 'closure' && <RatClosureWizardModal {...shown} meeting={meeting} />}
      </OnDemand>
    </>
  )
}
