/*
 * Draws a day's sessions as a timeline of cards in the order in which they come in; sorting is
 * left to the caller. For each session `accessOf` turns the viewer's props into rights, and these
 * decide which handlers the card receives. An opened card holds `SesiExpandedContent`, which reads
 * the roll of that session. Which cards are open is kept by the parent, under the same key that
 * the rows use.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, Suspense } from 'react'

import { UniversalKbmCard } from '@/attendance/lesson/embeds'
import { sesiAttendanceQuery } from '@/attendance/lesson/queries'
import type { KbmSessionView } from '@/attendance/lesson/rules'
import type { OpenLessonDialog } from '@/attendance/lesson/state'
import { useIsPhoneFrame } from '@/core/breakpoints'
import { Reading, Spinner } from '@/ui/feedback/Feedback'

import { accessOf, type Viewer } from './rules'

const SesiAttendanceList = lazy(() => import('@/attendance/lesson/SesiAttendanceList'))

type Props = Viewer & {
  /** The class stands above the list: on a phone the subject alone names a lesson. */
  isOneClass: boolean
  activeSessionsList: KbmSessionView[]
  /**
   * Keyed by the timetable entry's id where there is one, otherwise by the session's id. A missing
   * key means closed.
   */
  expanded: Record<string, boolean>
  toggleExpand: (key: string) => void
  handleFinishSesi: (item: KbmSessionView) => unknown
  handleDeleteSesi: (item: KbmSessionView) => unknown
  onOpenDialog: (dialog: OpenLessonDialog) => void
}

/** A day's sessions from morning to afternoon, each with what its viewer may do. */
export default function SessionTimelineList(props: Props) {
  const { activeSessionsList, expanded, toggleExpand, handleFinishSesi, handleDeleteSesi, onOpenDialog } = props
  const isPhone = useIsPhoneFrame()
  return (
    <ol className="divide-y">
      {activeSessionsList.map((item) => {
        // `props` includes the fields of `Viewer`, so it can be passed on whole.
        const { mode, canManage, canFinish, canWriteJournal, isReportMode, badgeProps } = accessOf(item, props)
        // A lesson gets another id when it is opened, and its card is to stay open.
        const key = item.jadwal_kbm_id ?? item.id
        // Returns a handler instead of opening at once, so that each button carries its kind of
        // dialog and this row's session.
        const opens = (kind: OpenLessonDialog['kind']) => () => onOpenDialog({ kind, item })
        // Scanning, photo and finishing are handed over just with `canManage`. The journal goes by
        // its own right, since a teacher may still write it after the lesson is finished, when the
        // roll is closed to her. Deleting is left to admins.
        return (
          <li key={key} className="relative pl-1 lg:pl-5">
            <span className="absolute inset-y-0 left-2 w-px bg-line lg:left-4.5" aria-hidden />
            <span
              title={badgeProps.titleCaseLabel}
              className={`absolute top-6 left-1 size-2.25 rounded-full lg:top-3.5 lg:left-3.5 ${badgeProps.dotClass}`}
            />
            <UniversalKbmCard
              item={item}
              mode={mode}
              hideKelas={isPhone && props.isOneClass}
              isExpanded={!!expanded[key]}
              onToggleExpand={() => toggleExpand(key)}
              expandedContent={<SesiExpandedContent sesi={item} isReportMode={isReportMode} />}
              canManage={canManage || canWriteJournal}
              canFinish={canFinish}
              onViewPhoto={opens('preview')}
              onOpenJournalModal={canWriteJournal ? opens('journal') : undefined}
              onDelete={props.isAdmin ? handleDeleteSesi : undefined}
              {...(canManage && {
                onOpenScanModal: opens('scan'),
                onOpenPhotoModal: opens('photo'),
                onFinish: handleFinishSesi,
              })}
            />
          </li>
        )
      })}
    </ol>
  )
}

export function SesiExpandedContent({ sesi, isReportMode }: { sesi: KbmSessionView; isReportMode: boolean }) {
  // A virtual session passes no id to the query. For the others the roll is read again every 15
  // seconds, which brings in marks made on other devices.
  const roll = useQuery({ ...sesiAttendanceQuery(sesi.is_virtual ? undefined : sesi.id), refetchInterval: 15_000 })
  const loading = <Spinner text="Memuat daftar presensi kelas..." />
  if (roll.isLoading) return loading
  // True only if the first read failed. When a later one fails, the roll already read stays on
  // screen instead of giving way to an error.
  if (roll.isLoadingError) return <Reading query={roll} name="Presensi kelas" />
  return (
    <Suspense fallback={loading}>
      <SesiAttendanceList records={roll.data} sesi={sesi} isReportMode={isReportMode} />
    </Suspense>
  )
}
