/*
 * Gives a teacher one page with four views: today's lessons, journal digest, modules and
 * substitute tasks. The teacher's id is settled first, and the timeline, the views and the dialog
 * all work from it. Lesson cards, the digest and the test alarm open the same dialog, whose state
 * lives here. That dialog is rendered beside the views, not inside one, so it does not depend on
 * which tab is showing.
 */
import { useQuery } from '@tanstack/react-query'
import { BellRing, CalendarX } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'

import { guruIdOf } from '@/attendance/class-lessons/rules'
import { ClassRoll, LessonDialog, UniversalKbmCard } from '@/attendance/lesson/embeds'
import { classRollQuery } from '@/attendance/lesson/queries'
import { useLessonDialog } from '@/attendance/lesson/state'
import { sesiIdOf } from '@/attendance/lesson/writes'
import { useAuthStore } from '@/core/session'
import { dayText } from '@/core/time'
import { useStaffTimeline } from '@/dashboards/staff/queries'
import { focusOf } from '@/dashboards/staff/rules'
import { useMyGuruProfile } from '@/teachers/identity/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card, Page, Toolbar } from '@/ui/frame/Page'

import { InvalTaskPanel } from './InvalTaskPanel'
import { KbmJournalDigest } from './KbmJournalDigest'
import { runTestAlarm } from './testAlarm'

/**
 * Fetched when the module view is first shown; the `Suspense` below covers the wait with a
 * spinner.
 */
const TeachingModuleShelf = lazy(() => import('./TeachingModuleShelf'))

/**
 * `as const` keeps the ids as literals, from which the type of the `view` state is derived. A new
 * entry here also needs its own branch in the page.
 */
const views = [
  { id: 'sesi', label: 'Sesi' },
  { id: 'jurnal', label: 'Jurnal' },
  { id: 'modul', label: 'Modul' },
  { id: 'inval', label: 'Tugas Inval' },
] as const

/** A teacher's own desk for lessons. */
export default function StaffKbmAbsenTab() {
  const user = useAuthStore((session) => session.user)
  // The id from the session user fills in whenever the profile gives none, which includes the time
  // before the profile has loaded.
  const guruId = useMyGuruProfile().guruProfile?.id || guruIdOf(user)
  const [view, setView] = useState<(typeof views)[number]['id']>('sesi')
  const { timeline, timelineItems: lessons } = useStaffTimeline(guruId)
  const { dialog, show, handlers } = useLessonDialog()
  // Cards are compared with `item === focus`, so this has to be an element of `lessons` itself; a
  // copy would leave all cards folded.
  const focus = focusOf(lessons)
  const focusId = focus && sesiIdOf(focus)
  // A hook cannot be skipped, so the query is set up even when no lesson has focus and `focusId`
  // is empty. The roll is shown once both the id and the data are there.
  const roll = useQuery(classRollQuery(focusId))
  // The first virtual lesson that is ready or upcoming is preferred, then the first of the day.
  // With one held lesson and one upcoming virtual lesson, the second is rehearsed and opens
  // 'photo'; with the held one alone, 'desk' opens. An empty day has no alarm button.
  const rehearsed = lessons.find((item) => item.is_virtual && (item.isReadyToOpen || item.isUpcoming)) ?? lessons[0]
  // This must stay below all hooks: `guruId` can arrive on a later render, and React fails when
  // the number of hooks changes between renders.
  if (!guruId) return <Notice icon={CalendarX} title="Akun ini tidak terhubung dengan data guru." />
  return (
    <Page title="KBM & Absensi">
      <div className="max-lg:px-gutter max-lg:pt-3">
        <TabSwitcher aria-label="Meja mengajar" options={views} activeTab={view} onChange={setView} />
      </div>
      <Suspense fallback={<Spinner />}>
        {view === 'sesi' && (
          <Card>
            <Toolbar
              action={
                rehearsed && (
                  <AppButton
                    variant="ghost"
                    onClick={() =>
                      void runTestAlarm(rehearsed, () =>
                        show({ kind: rehearsed.is_virtual ? 'photo' : 'desk', item: rehearsed }),
                      )
                    }
                  >
                    <BellRing aria-hidden /> Uji Alarm
                  </AppButton>
                )
              }
              lead={dayText()}
            />
            {!timeline.data && <Reading query={timeline} name="Jadwal mengajar" />}
            {timeline.data?.length === 0 && <Notice icon={CalendarX} title="Tidak Ada Jadwal KBM Hari Ini" />}
            <div className="divide-y">
              {lessons.map((item) => (
                <UniversalKbmCard
                  key={item.jadwal_kbm_id ?? item.id}
                  mode="GURU"
                  item={item}
                  isExpanded={item === focus}
                  expandedContent={item === focus && focusId && roll.data && <ClassRoll rows={roll.data} />}
                  {...handlers(item)}
                />
              ))}
            </div>
          </Card>
        )}
        {view === 'jurnal' && (
          <KbmJournalDigest guruId={guruId} onOpenJournal={(item) => show({ kind: 'journal', item })} />
        )}
        {view === 'modul' && <TeachingModuleShelf guruId={guruId} />}
        {view === 'inval' && <InvalTaskPanel guruId={guruId} />}
      </Suspense>
      <OnDemand onClose={() => show()}>
        {dialog && <LessonDialog {...{ dialog, show, lessons, guruId }} guruNama={user?.full_name} />}
      </OnDemand>
    </Page>
  )
}
