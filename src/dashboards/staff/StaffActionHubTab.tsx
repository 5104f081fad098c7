/*
 * Reads the signed-in teacher's open tasks and shows them in full. The reading hook is shared with
 * other screens, which get the same cache entry and the same live refresh.
 */
import { useQuery } from '@tanstack/react-query'

import { useLiveRefresh } from '@/core/events'
import { actionHubQuery } from '@/dashboards/queries'
import { HubCard } from '@/ui/cards/Hub'
import { Reading } from '@/ui/feedback/Feedback'

import { TeacherActionHubWidget } from './TeacherActionHubWidget'

/** Follows colleagues' leaves, too, which hand their lessons to others. */
export function useActionHub() {
  // The key is that of actionHubQuery, and the two have to change together.
  useLiveRefresh(['action-hub'], 'guru_izin_update')
  return useQuery(actionHubQuery())
}

/** Everything that waits for the signed-in teacher. */
export function StaffActionHubTab({ onOpenJournal }: { onOpenJournal?: (payload: Record<string, unknown>) => void }) {
  const hub = useActionHub()
  // Only a failure without data replaces the list; after a failed refresh the earlier tasks stay.
  if (hub.isError && !hub.data) {
    return (
      <HubCard>
        <Reading query={hub} name="Daftar tugas" />
      </HubCard>
    )
  }
  return (
    <TeacherActionHubWidget
      actions={hub.data?.actions}
      summary={hub.data?.summary}
      isLoading={hub.isLoading}
      isRefreshing={hub.isFetching}
      onRefresh={() => void hub.refetch()}
      onOpenJournal={onOpenJournal}
    />
  )
}
