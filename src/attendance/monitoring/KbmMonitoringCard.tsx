/*
 * Wraps the shared lesson card for monitoring, adding the photo preview dialog and the attendance
 * roll as expandable content. The roll is a component of its own that fetches by session, so it
 * can also be used apart from the card.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, memo, Suspense } from 'react'

import { LessonDialog, UniversalKbmCard } from '@/attendance/lesson/embeds'
import { sesiAttendanceQuery } from '@/attendance/lesson/queries'
import type { KbmSessionView } from '@/attendance/lesson/rules'
import { useLessonDialog } from '@/attendance/lesson/state'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

const SesiAttendanceList = lazy(() => import('@/attendance/lesson/SesiAttendanceList'))

type Props = {
  session: KbmSessionView
  isExpanded: boolean
  /**
   * Takes the id, so a parent can pass one function to all its cards.
   */
  onToggleExpand: (id: string) => void
  onSendWaReminder?: (session: KbmSessionView) => void
  onChangeStatus?: (session: KbmSessionView) => void
}

/**
 * Skips rendering while the props are shallowly equal. A parent that creates new callbacks or
 * session objects on each render loses that benefit.
 */
export const KbmMonitoringCard = memo(function KbmMonitoringCard({ session, onToggleExpand, ...card }: Props) {
  const { dialog, show } = useLessonDialog()
  return (
    <div>
      <UniversalKbmCard
        {...card}
        mode="MONITORING"
        item={session}
        onToggleExpand={() => onToggleExpand(session.id)}
        onViewPhoto={(item) => show({ kind: 'preview', item })}
        expandedContent={<RollReport sesi={session} loadingText="Memuat rincian presensi kelas..." />}
      />
      <OnDemand onClose={() => show()}>{dialog && <LessonDialog dialog={dialog} show={show} />}</OnDemand>
    </div>
  )
})

/** Who was in a lesson, only to be read. */
export function RollReport({ sesi, loadingText }: { sesi: KbmSessionView; loadingText: string }) {
  // A virtual session is queried with undefined in place of its id. Only a failed first load
  // replaces the roll with a notice; after a failed refetch the records already loaded remain.
  const roll = useQuery(sesiAttendanceQuery(sesi.is_virtual ? undefined : sesi.id))
  if (roll.isLoading) return <Spinner text={loadingText} />
  if (roll.isLoadingError) return <Reading query={roll} name="Presensi kelas" />
  return (
    <Suspense fallback={<Spinner text={loadingText} />}>
      <SesiAttendanceList records={roll.data} sesi={sesi} isReportMode />
    </Suspense>
  )
}
