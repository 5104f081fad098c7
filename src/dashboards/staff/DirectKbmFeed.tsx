/*
 * Shows a teacher's lessons of today as cards, one of them expanded with its class roll, and holds
 * the dialogs that are opened from these cards. The timeline query comes from the caller; the feed
 * picks the lesson at hand from it, reads that lesson's roll and hands each card its handlers from
 * useLessonDialog. The dialog state lives above the list, so the list may change or vanish while a
 * dialog is open. Apart from that, a hook keeps one journal dialog for a whole screen, which the
 * screen has to render itself.
 */
import { useQuery, type UseQueryResult } from '@tanstack/react-query'
import { CalendarCheck, CalendarX, UserRoundX } from 'lucide-react'
import { useState } from 'react'

import { ClassRoll, JurnalKbmModal, LessonDialog, UniversalKbmCard } from '@/attendance/lesson/embeds'
import { classRollQuery } from '@/attendance/lesson/queries'
import type { KbmSessionView, ProgresMateri } from '@/attendance/lesson/rules'
import { useLessonDialog } from '@/attendance/lesson/state'
import { sesiIdOf } from '@/attendance/lesson/writes'
import { isRefusal } from '@/core/request'
import { dayText } from '@/core/time'
import { HubCard } from '@/ui/cards/Hub'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'
import { WrongDate } from '@/ui/feedback/WrongDate'
import { OnDemand } from '@/ui/form/OnDemand'

import { focusOf, impactOf } from './rules'

/**
 * An absent target means a closed dialog, whereas an empty object would open one without a
 * session.
 */
type JournalTarget = { sesiId?: string; progres?: ProgresMateri | null }

type Props = {
  /** The teacher's lessons of today. */
  timeline: UseQueryResult<KbmSessionView[]>
  guruNama?: string
  guruId?: string
  /** Beside the heading. */
  actionLabel?: string
  onAction?: () => void
  /** For whom only seldom holds one: a day without lessons shows nothing. */
  hidesEmptyDay?: boolean
}

/** Today's lessons. What is being written of one stays open when the next day begins, and its lessons are read. */
export function DirectKbmFeed(props: Props) {
  const { timeline, guruNama, guruId } = props
  const dialogs = useLessonDialog()
  // Whoever does not teach may be refused them. Any other failure may hide a lesson that waits.
  const hasFailed = timeline.isError && !isRefusal(timeline.error)
  // The dialog is a sibling of the list, not its child, so it outlives the condition on the list.
  // With hidesEmptyDay, an unread day and an empty one both show nothing, but a failure other than
  // a refusal brings the list back with its message.
  return (
    <>
      {(!props.hidesEmptyDay || !!timeline.data?.length || hasFailed) && (
        <Lessons {...props} handlers={dialogs.handlers} />
      )}
      <OnDemand onClose={() => dialogs.show()}>
        {dialogs.dialog && (
          <LessonDialog
            {...dialogs}
            dialog={dialogs.dialog}
            lessons={timeline.data}
            guruId={guruId}
            guruNama={guruNama}
          />
        )}
      </OnDemand>
    </>
  )
}

/** The one at hand with its class, below it the others. */
function Lessons(props: Props & Pick<ReturnType<typeof useLessonDialog>, 'handlers'>) {
  const { timeline, guruId, handlers } = props
  const items = timeline.data ?? []
  // Has to be one of the objects in the list itself, not a copy: the card below and the filter for
  // the others compare by identity.
  const focus = focusOf(items)
  const focusId = focus && sesiIdOf(focus)
  // Stands above the early returns because hooks must run in the same order on each render. The id
  // may therefore still be undefined here, while the day is unread or no lesson is at hand.
  const roll = useQuery(classRollQuery(focusId))

  // An account that was made by itself has no teacher whose lessons could be read.
  if (!guruId) {
    return (
      <HubCard>
        <Notice
          icon={UserRoundX}
          title="Akun belum terhubung dengan data guru"
          text="Jadwal mengajar tampil pada akun yang dibuat dari Data Guru. Hubungi administrator sekolah."
        />
      </HubCard>
    )
  }
  // Asks for the data, not for an error: when a later refresh fails, the lessons read before stay
  // on the screen.
  if (!timeline.data) {
    return (
      <HubCard>
        {timeline.isLoading ? <Skeleton className="h-48" /> : <Reading query={timeline} name="Agenda" />}
      </HubCard>
    )
  }
  if (!items.length) {
    return (
      <HubCard noPadding actionLabel={props.actionLabel} onAction={props.onAction} title="Agenda Mengajar Hari Ini">
        <WrongDate />
        <div className="flex items-center gap-3 px-gutter py-4 lg:px-4">
          <CalendarX className="size-6 shrink-0 text-faint" aria-hidden />
          <div>
            <p className="font-medium">Tidak Ada Jadwal KBM Hari Ini</p>
            <p className="text-sm text-muted">Jadwal Anda bersih atau hari ini merupakan hari libur/kegiatan khusus.</p>
          </div>
        </div>
      </HubCard>
    )
  }
  // Draws both the lesson at hand and the others. The roll appears only under the former, and only
  // once it has been read; until then the card is expanded without it.
  const card = (item: KbmSessionView) => (
    <UniversalKbmCard
      key={item.jadwal_kbm_id ?? item.id}
      mode="GURU"
      item={item}
      isExpanded={item === focus}
      expandedContent={item === focus && focusId && roll.data && <ClassRoll rows={roll.data} />}
      {...handlers(item)}
    />
  )
  // An empty list would count as done, too, but it has returned above.
  const isDone = items.every(({ isFinished }) => isFinished)
  // Without a lesson at hand, this is the whole day. With a single lesson that is at hand, it is
  // empty, and the line about no other sessions shows.
  const others = items.filter((item) => item !== focus)
  return (
    <>
      {focus && <HubCard noPadding>{card(focus)}</HubCard>}
      <HubCard
        noPadding
        title={
          <h3 className="flex flex-wrap items-baseline gap-x-2 text-lg font-semibold">
            Agenda Mengajar Hari Ini <span className="text-sm font-normal text-muted">{items.length} Sesi</span>
          </h3>
        }
        headerAction={<span className="text-sm text-muted max-sm:hidden">{dayText()}</span>}
        actionLabel={props.actionLabel}
        onAction={props.onAction}
        bodyClassName="divide-y"
      >
        <WrongDate />
        {isDone && (
          <p className="flex flex-wrap items-center gap-2 bg-success-soft px-gutter py-2.5 text-success-ink lg:px-4">
            <CalendarCheck className="size-4" aria-hidden /> Seluruh Sesi Mengajar Hari Ini Telah Tuntas
            <Badge variant="success">{items.length} Selesai</Badge>
            <span className="text-sm">{impactOf(items).attendanceRate}% siswa hadir</span>
          </p>
        )}
        {others.map(card)}
        {!others.length && <p className="px-gutter py-3 text-muted lg:px-4">Tidak ada sesi lain hari ini.</p>}
      </HubCard>
    </>
  )
}

/** The journal dialog of a screen, wherever on it a journal is asked for. */
export function useJournal() {
  const [target, setTarget] = useState<JournalTarget>()
  const dialog = target && (
    <OnDemand>
      <JurnalKbmModal sesiId={target.sesiId} initialData={target.progres} onClose={() => setTarget(undefined)} />
    </OnDemand>
  )
  // The bare state setter: each call replaces the whole target, so progress left out is not
  // carried over from the journal before.
  return { openJournal: setTarget, dialog }
}
