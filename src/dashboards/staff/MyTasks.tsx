/*
 * Shows the first few of the signed-in teacher's open tasks in a card, with the way to the full
 * list. It reads the same cached query as the full list, through useActionHub, so both follow the
 * same refreshes. Tasks are put in order before they are cut.
 */
import { useNavigate } from 'react-router'

import { HubCard } from '@/ui/cards/Hub'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'

import { useActionHub } from './StaffActionHubTab'
import { TaskRows, urgentFirst } from './TeacherActionHubWidget'

const SHOWN_TASKS = 3

type Props = {
  onOpenJournal: (payload: Record<string, unknown>) => void
  /** Where all of them are. */
  all?: string
}

/** The most urgent tasks. */
export function MyTasks({ onOpenJournal, all = '/dashboard?tab=action_hub' }: Props) {
  const hub = useActionHub()
  const navigate = useNavigate()
  // Zero until the tasks are read, so neither the badge nor the link claims a number early. The
  // total counts all tasks: with 8 open, three rows show and the link says 8.
  const { critical = 0, total = 0 } = hub.data?.summary ?? {}
  return (
    <HubCard
      title={
        <h3 className="flex items-center gap-2 text-lg font-semibold">
          Tugas Saya {critical > 0 && <Badge variant="danger">{critical} Mendesak</Badge>}
        </h3>
      }
      noPadding
      {...(total > 0 && {
        actionLabel: `Semua ${total}`,
        onAction: () => void navigate(all),
      })}
    >
      {hub.isLoading && <Skeleton className="m-4 h-28" />}
      {hub.isError && !hub.data && <Reading query={hub} name="Daftar tugas" />}
      {hub.data && (
        <TaskRows tasks={urgentFirst(hub.data.actions).slice(0, SHOWN_TASKS)} onOpenJournal={onOpenJournal} />
      )}
      {hub.data?.actions.length === 0 && <p className="px-gutter py-3 text-muted lg:px-4">Tidak ada tugas tertunda.</p>}
    </HubCard>
  )
}
