/*
 * Shows one item of a meeting's agenda with its state, its kind and the actions open to the
 * viewer. Members get a button to vote while a ballot on the item is open to them; managers also
 * get the controls that move the item along, plan it or draft its resolution. What is offered
 * follows from the meeting's status, the item's status and the tags in its title. Dialogs belong
 * to the caller and are opened through the handlers, while status changes, drafts and removals are
 * written from here.
 */
import clsx from 'clsx'
import { FileSignature, NotebookPen, Pencil, Trash2, Undo2, Vote } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'
import { RowActions } from '@/ui/data/RowActions'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'

import {
  agendaRequiresTap,
  agendaStatus,
  agendaVotingRecommendation,
  classifyAgendaItem,
  isCheckInOpen,
  isOver,
  isVoteOn,
  stripAgendaTags,
  VOTING_ADVICE,
  type RatAgendaItem,
  type RatAgendaStatus,
  type RatMeetingDetail,
  type RatVotingSession,
} from './rules'
import { useDraftResolution, useRemoveAgenda, useSetAgendaStatus } from './writes'

/**
 * All optional: without `onOpenCastVote` no voting button appears. Whoever sets `canManage` should
 * pass the other three, since the menu entries call them.
 */
export type AgendaHandlers = Partial<
  Record<'onEditAgenda' | 'onOpenCreateVoting' | 'onOpenAddMinute', (agenda: RatAgendaItem) => void>
> & { onOpenCastVote?: (session: RatVotingSession) => void; votedSessionIds?: string[] }

type Props = AgendaHandlers & { meeting: RatMeetingDetail; agenda: RatAgendaItem; canManage?: boolean }

export function AgendaCard(props: Props) {
  const { meeting, agenda, canManage, onOpenCastVote, votedSessionIds = [] } = props
  const status = agendaStatus(agenda)
  // The raw title goes into the classification, because its tags decide the kind of item; they are
  // stripped just for display.
  const { label, badgeClass } = classifyAgendaItem(agenda.title)
  const advice = agendaVotingRecommendation(agenda.title)
  // The first active session on this item in which the viewer has not voted. With two of them
  // open, the second takes the button's place once the first is among `votedSessionIds`. Without
  // that list no session counts as voted.
  const ballot = meeting.votingSessions.find(
    (vote) => isVoteOn(agenda, vote) && vote.status === 'ACTIVE' && !votedSessionIds.includes(vote.id),
  )
  return (
    <li
      className={clsx(
        'flex flex-wrap items-start gap-2 rounded-md border p-3',
        status === 'IN_PROGRESS' && 'border-work-line bg-work-soft',
      )}
    >
      <div className="min-w-0 grow basis-48">
        <p className="font-semibold wrap-break-word">
          {agenda.order}. {stripAgendaTags(agenda.title)}
        </p>
        <p className="text-sm text-muted">
          {[agenda.presenter, `${agenda.durationMinutes} menit`].filter(Boolean).join(' • ')}
        </p>
        <p className="mt-1 flex flex-wrap gap-1">
          {status === 'COMPLETED' && <Badge variant="success">Selesai</Badge>}
          {status === 'IN_PROGRESS' && <Badge variant="warning">Berlangsung</Badge>}
          <Badge className={badgeClass}>{label}</Badge>
          {agendaRequiresTap(agenda.title) && <Badge variant="outline">Perlu TAP</Badge>}
          {advice === 'RECOMMENDED' && <Badge variant="outline">{VOTING_ADVICE[advice]}</Badge>}
        </p>
      </div>
      <div className="flex items-center gap-1">
        {ballot && onOpenCastVote && (
          <AppButton size="sm" onClick={() => onOpenCastVote(ballot)}>
            Beri Suara
          </AppButton>
        )}
        {canManage && <Controls {...props} />}
      </div>
    </li>
  )
}

/**
 * A component of its own, so that the write hooks are set up for managers alone; a hook could not
 * be called conditionally inside the card.
 */
function Controls({ meeting, agenda, ...open }: Props) {
  const title = stripAgendaTags(agenda.title)
  const status = agendaStatus(agenda)
  const setStatus = useSetAgendaStatus(meeting.id)
  const draft = useDraftResolution(meeting.id)
  // Removal cannot be undone, so it passes through a confirmation that names the item without its
  // tags.
  const remove = useRowAction<RatAgendaItem>(useRemoveAgenda(meeting.id), () => ({
    style: 'danger',
    title: 'Hapus Butir Acara Sidang',
    message: `Apakah Anda yakin ingin menghapus butir agenda "${title}"? Tindakan ini tidak dapat dibatalkan.`,
    confirmText: 'Ya, Hapus',
    cancelText: 'Batal',
  }))
  const move = (next: RatAgendaStatus) => setStatus.mutate({ id: agenda.id, status: next })
  // Items move forward or back only while check-in is open, but they can be planned at any time
  // until the meeting is over.
  const isRunning = isCheckInOpen(meeting.status)
  const canPlan = !isOver(meeting.status)
  // A resolution counts for this item by its `agendaId`. One recorded without that link leaves the
  // draft action on offer, whatever its subject says.
  const lacksResolution =
    agendaRequiresTap(agenda.title) && !meeting.resolutions.some(({ agendaId }) => agendaId === agenda.id)
  // Completed items would read 'Selesaikan' here as well, but the button is not rendered for them.
  const step = status === 'PENDING' ? 'Mulai' : 'Selesaikan'
  return (
    <>
      {isRunning && status !== 'COMPLETED' && (
        <AppButton
          variant="outline"
          size="sm"
          aria-label={`${step} ${title}`}
          isLoading={setStatus.isPending}
          onClick={() => move(status === 'PENDING' ? 'IN_PROGRESS' : 'COMPLETED')}
        >
          {step}
        </AppButton>
      )}
      <RowActions
        name={title}
        buttons={1}
        actions={[
          { label: 'Catat notulensi', icon: NotebookPen, onClick: () => open.onOpenAddMinute?.(agenda) },
          lacksResolution && {
            label: 'Buat draf TAP',
            icon: FileSignature,
            isLoading: draft.isPending,
            // The whole item is handed over, not just its id. The entry goes away once the
            // meeting's data holds a resolution linked to the item.
            onClick: () => draft.mutate(agenda),
          },
          canPlan &&
            agendaVotingRecommendation(agenda.title) !== 'NOT_APPLICABLE' && {
              label: 'Siapkan voting',
              icon: Vote,
              onClick: () => open.onOpenCreateVoting?.(agenda),
            },
          isRunning &&
            status !== 'PENDING' && {
              label: 'Mundurkan status',
              icon: Undo2,
              // One step back at a time: a completed item returns to running, a running one to
              // pending. As removal is offered for pending items alone, one started by mistake has
              // to come back here before it can be deleted.
              onClick: () => move(status === 'COMPLETED' ? 'IN_PROGRESS' : 'PENDING'),
            },
          canPlan && { label: 'Ubah', icon: Pencil, onClick: () => open.onEditAgenda?.(agenda) },
          canPlan &&
            status === 'PENDING' && { label: 'Hapus', icon: Trash2, isDanger: true, onClick: () => remove.run(agenda) },
        ]}
      />
    </>
  )
}
