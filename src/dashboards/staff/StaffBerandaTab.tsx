/*
 * Puts together the teacher's home: the `subtab` in the address picks a section, and the menu
 * writes it back there. The agenda section stacks lessons, desks, tasks, quick links and the
 * weekly timetable; other sections show one screen each, mostly from the table below the
 * component. The timeline comes from the caller and feeds the agenda, the journal shortcut and the
 * count of unfinished rolls. One journal dialog serves the whole page and is rendered at its end,
 * so it stays open across a change of section.
 */
import { useQuery, type UseQueryResult } from '@tanstack/react-query'
import { memo, Suspense, useState, type ReactNode } from 'react'
import toast from 'react-hot-toast'
import { useSearchParams } from 'react-router'

import type { KbmSessionView } from '@/attendance/lesson/rules'
import { TeacherAttendanceLeaderboardModal } from '@/attendance/own/embeds'
import { teacherLeaderboardQuery } from '@/attendance/queries'
import { StaffRekapMapelTab } from '@/attendance/recap/embeds'
import { SosialisasiBanner } from '@/communication/socialisation/embeds'
import { useIsPhoneFrame } from '@/core/breakpoints'
import { formatPukul } from '@/core/dates'
import { bebanGuruQueries } from '@/curriculum/queries'
import { PerangkatAjarView } from '@/curriculum/repository/embeds'
import { perangkatAjarQuery } from '@/curriculum/repository/queries'
import { SupervisiAkademikView } from '@/curriculum/supervision/embeds'
import { CbtBankSoalView } from '@/exams/banks/embeds'
import { useCbtOperationMode, useCbtRealtimeInvalidation, useMyPengawasCbtSchedules } from '@/exams/queries'
import { CbtJadwalView, MyProctorDuties } from '@/exams/sessions/embeds'
import { TeacherBukuNilaiSubTab } from '@/grades/entry/embeds'
import { TeacherRadarRemedialSubTab } from '@/grades/remedial/embeds'
import { useRemedialAlertCount } from '@/grades/remedial/queries'
import { NilaiPklView } from '@/internship/grading/embeds'
import { useMyPengujiSidang } from '@/navigation/dashboards/queries'
import { StaffWeeklyScheduleWidget } from '@/schedule/week/embeds'
import { PengajuanIzinGuruModal } from '@/student-affairs/teacher-leave/embeds'
import { HubCard } from '@/ui/cards/Hub'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Spinner } from '@/ui/feedback/Feedback'
import { Skeleton } from '@/ui/feedback/Skeleton'
import { OnDemand } from '@/ui/form/OnDemand'

import { roleBadgesOf } from './badges'
import { DirectKbmFeed, useJournal } from './DirectKbmFeed'
import type { StaffFacts } from './facts'
import { MyTasks } from './MyTasks'
import { OwnDesks } from './OwnDesks'
import { useHandedOver } from './queries'
import { StaffActionHubTab, useActionHub } from './StaffActionHubTab'
import { StaffQuickLinkGrid } from './StaffQuickLinkGrid'
import { TeacherLeaderboardWidget } from './TeacherLeaderboardWidget'
import { TeacherSidebarNav } from './TeacherSidebarNav'

type Props = { staff: StaffFacts; timeline: UseQueryResult<KbmSessionView[]> }

/** A teacher's day: the lessons, what else waits, and the way to everything a teacher does. */
export const StaffBerandaTab = memo(function StaffBeranda({ staff, timeline }: Props) {
  const [query, setQuery] = useSearchParams()
  const section = query.get('subtab') ?? 'agenda'
  // The table holds three sections with the value undefined, so the test is for the key, not the
  // value. Own keys alone count: an address with `toString` or an unknown word falls back to the
  // agenda.
  const shown = Object.hasOwn(sections, section) ? section : 'agenda'
  const { user, activeGuruId: guruId } = staff
  const guruNama = user?.full_name ?? user?.guru_profile?.nama_guru
  const isPhone = useIsPhoneFrame()
  // On phones it leads to the grades and the timetable. Administrators and principals have another one.
  const hasTeachersDock = isPhone && !staff.isAdmin && !staff.isKepsek
  const journal = useJournal()
  const counts = useSectionCounts(guruId)
  // An unread day gives an empty list here, so the next line asks for the data itself to tell it
  // from a day without lessons.
  const items = timeline.data ?? []
  // While the day is read, nothing moves.
  const hasLessons = !timeline.data || items.length > 0
  // Without the check for guruId, an account with no teacher would match a lesson whose
  // guru_pelaksana_id is undefined.
  const isSubstitute = items.some(({ guru_pelaksana_id }) => !!guruId && guru_pelaksana_id === guruId)

  // Placed beside the content on wide screens, but within the agenda on phones, where the other
  // sections therefore have no menu. A change of section sets the whole query string anew, so
  // other parameters are dropped.
  const menu = (
    <TeacherSidebarNav
      {...counts}
      activeSubTab={shown}
      hasTeachersDock={hasTeachersDock}
      // Without a section, a principal who teaches would be back at his own first page.
      onChangeSubTab={(subtab) =>
        setQuery({ tab: 'ringkasan', ...((subtab !== 'agenda' || staff.isKepsek) && { subtab }) })
      }
      guruNama={guruNama}
      badges={roleBadgesOf(staff, isSubstitute)}
    />
  )
  // By its key it is moved, not made anew: a leave request may be half written there.
  const agenda = <Agenda key="agenda" timeline={timeline} guruNama={guruNama} guruId={guruId} />
  // The payload of a task is untyped, so its id is taken for a session id on trust. No progress
  // goes along, unlike below.
  const openJournalOf = ({ id }: Record<string, unknown>) => journal.openJournal({ sesiId: id as string })

  // Takes the first opened lesson without a journal, else the last opened one, whose journal then
  // opens with its progress. Of three lessons, the first virtual, the second written and the third
  // not, the third opens. If all are virtual, there is no session to write for, and a message says
  // so.
  function openNextJournal() {
    const opened = items.filter(({ is_virtual }) => !is_virtual)
    const next = opened.find((item) => !item.ProgresMateri) ?? opened.at(-1)
    if (next) journal.openJournal({ sesiId: next.session.id, progres: next.ProgresMateri })
    else toast.error('Silakan buka sesi mengajar terlebih dahulu sebelum mengisi Jurnal KBM.')
  }
  // A finished lesson with students in none of the four states. With 30 in total and 20 + 2 + 1 +
  // 1 = 24 entered, it counts towards the recap figure of the quick links.
  const isUncounted = ({ isFinished, is_virtual, summary: s }: KbmSessionView) =>
    isFinished && !is_virtual && s.total > s.hadir + s.IZIN + s.SAKIT + s.ALPA

  // The two places for the agenda, above and below the desks and tasks, are children of one grid;
  // the key moves it only within the same parent. The timetable section has another parent, so the
  // agenda starts afresh there.
  return (
    <div className="lg:flex lg:items-start lg:gap-4">
      {!isPhone && menu}
      {shown === 'agenda' ? (
        <div className="grid min-w-0 grow items-start gap-2 lg:gap-4 xl:grid-cols-[minmax(0,1fr)_18rem]">
          <div className="grid min-w-0 gap-2 lg:gap-4">
            <Suspense>
              <SosialisasiBanner guruId={guruId} />
            </Suspense>
            {hasLessons && agenda}
            <OwnDesks />
            <MyTasks onOpenJournal={openJournalOf} all="/dashboard?tab=ringkasan&subtab=tugas" />
            {!hasLessons && agenda}
            {isPhone && menu}
            <StaffQuickLinkGrid
              staff={staff}
              recapCount={items.filter(isUncounted).length}
              onJournal={openNextJournal}
            />
            {!hasTeachersDock && guruId && (
              <Suspense fallback={<Skeleton className="h-96" />}>
                {framed(<StaffWeeklyScheduleWidget guruId={guruId} guruNama={guruNama} />)}
              </Suspense>
            )}
          </div>
          <Standings guruId={guruId} userId={user?.id} name={guruNama} />
        </div>
      ) : (
        <div className="min-w-0 grow">
          <Suspense fallback={<Spinner />}>
            {shown === 'tugas' && <StaffActionHubTab onOpenJournal={openJournalOf} />}
            {shown === 'jadwal' && (
              <div className="grid gap-2 lg:gap-4">
                {framed(<StaffWeeklyScheduleWidget guruId={guruId} guruNama={guruNama} />)}
                {/* Tasks lead here to a lesson that waits to be opened. */}
                {hasLessons && agenda}
              </div>
            )}
            {sections[shown]?.()}
          </Suspense>
        </div>
      )}
      {journal.dialog}
    </div>
  )
})
StaffBerandaTab.displayName = 'StaffBerandaTab'

/**
 * Declared after the component that uses it, as is the table below. That works because both are
 * read only when rendering, after the module has loaded.
 */
const framed = (screen: ReactNode) => <HubCard noPadding>{screen}</HubCard>

/** Screens of other parts of the school, by the `subtab` in the address. */
const sections: Record<string, (() => ReactNode) | undefined> = {
  agenda: undefined,
  tugas: undefined,
  jadwal: undefined,
  perangkat: () => <PerangkatAjarView />,
  // The entries are plain functions called during rendering, so a hook inside one would run in the
  // page's own order of hooks. Whatever needs state, like this one, has to be a component of its
  // own.
  cbt: () => <Exams />,
  pengawas_cbt: () => framed(<MyProctorDuties />),
  nilai: () => framed(<TeacherBukuNilaiSubTab />),
  remedial: () => framed(<TeacherRadarRemedialSubTab />),
  rekap: () => <StaffRekapMapelTab />,
  supervisi: () => <SupervisiAkademikView />,
  sidang_guru: () => framed(<NilaiPklView asExaminer />),
}

/** What waits in the sections, as far as their parts of the school tell it already. */
function useSectionCounts(guruId?: string) {
  // The same cache entry that the task card reads, so the menu and the card agree.
  const tasks = useActionHub()
  const hub = tasks.data
  // Not asked for without a teacher; the data then stays undefined, and so do the hours worked out
  // from it. The list covers more than one teacher, and the next line finds the user's own row.
  const loads = useQuery({ ...bebanGuruQueries.list(), enabled: !!guruId, staleTime: 300_000 })
  const load = loads.data?.find(({ id }) => id === guruId)
  const documents = useQuery({ ...perangkatAjarQuery({ guru_id: guruId }), enabled: !!guruId })
  const remedialAlertCount = useRemedialAlertCount(!!guruId)
  const examinees = useMyPengujiSidang()
  useCbtOperationMode()
  useCbtRealtimeInvalidation()
  const { isPengawasCbt, pengawasCbtActiveCount } = useMyPengawasCbtSchedules()
  // Most figures stay undefined until their query has answered, which keeps "not read" apart from
  // 0. Journals are counted by task, not by each task's own count: two dialog tasks and one task
  // standing for five older journals give 2 here, where unwrittenJournals gives 7.
  return {
    // The latest alone: what the day's list below shows.
    unfilledJournalsCount: hub?.actions.filter(({ action }) => action.target === 'JURNAL_KBM_MODAL').length,
    perangkatRejectedCount: documents.data?.filter(({ status }) => status === 'REJECTED').length,
    remedialAlertCount,
    actionHubTotalCount: hub?.summary.total,
    actionHubCriticalCount: hub?.summary.critical,
    currentBebanJp: load && (load.total_calculated_jp ?? load.current_jp),
    targetBebanJp: load?.max_jp ?? undefined,
    isPengujiSidang: examinees.isPengujiSidang,
    pengujiSidangUnexaminedCount: examinees.pengujiSidangUnexaminedCount,
    pengawasCbtActiveCount: isPengawasCbt ? pengawasCbtActiveCount : 0,
    counted: [tasks, loads, documents, examinees],
  }
}

/** Whoever cannot come asks for leave where he sees his lessons. */
function Agenda(props: Omit<Parameters<typeof DirectKbmFeed>[0], 'actionLabel' | 'onAction'>) {
  // Kept here, not in the feed, so the form stays open when the feed changes what it shows. It is
  // mounted only while asked for and starts empty the next time.
  const [isAsking, ask] = useState(false)
  return (
    <>
      <DirectKbmFeed {...props} actionLabel="Ajukan Izin" onAction={() => ask(true)} />
      <HandedOver guruId={props.guruId} />
      {isAsking && <PengajuanIzinGuruModal onClose={() => ask(false)} />}
    </>
  )
}

/** His lessons that a colleague gives today: a substitute who was entered by mistake is noticed here. */
function HandedOver({ guruId }: { guruId?: string }) {
  const lessons = useHandedOver(guruId)
  // Unread and empty look alike: the card appears only when there is a lesson to name.
  if (!lessons?.length) return null
  return (
    <HubCard noPadding title="Diberikan Guru Pengganti" bodyClassName="divide-y">
      {lessons.map(({ id, jam_mulai, jam_selesai, kelas_nama, mapel_nama, guru_pengganti_nama }) => (
        <div key={id} className="px-gutter py-2.5 lg:px-4">
          <p className="font-medium">
            {kelas_nama} • {mapel_nama}
          </p>
          <p className="text-sm text-muted">
            {formatPukul(jam_mulai, jam_selesai)} • {guru_pengganti_nama}
          </p>
        </div>
      ))}
    </HubCard>
  )
}

function Standings({ guruId, userId, name }: { guruId?: string; userId?: string; name?: string }) {
  // Read here and passed down with its state, so the widget can show loading and failure itself.
  // The full list is a separate dialog, mounted only while open.
  const standings = useQuery(teacherLeaderboardQuery())
  const [isOpen, open] = useState(false)
  return (
    <>
      <TeacherLeaderboardWidget
        standings={standings}
        currentGuruId={guruId}
        currentUserId={userId}
        currentUserName={name}
        onOpenLeaderboard={() => open(true)}
      />
      {isOpen && (
        <OnDemand>
          <TeacherAttendanceLeaderboardModal onClose={() => open(false)} />
        </OnDemand>
      )}
    </>
  )
}

/**
 * The keys are the type of the chosen view, so the ids of the tabs below have to be the same
 * words.
 */
const examViews = { bank: CbtBankSoalView, jadwal: CbtJadwalView }

function Exams() {
  // Held in the component, not in the address: whoever leaves the section and returns begins at
  // the question banks again.
  const [view, setView] = useState<keyof typeof examViews>('bank')
  // Each view is a different component, so switching unmounts the other one together with its
  // local state.
  const View = examViews[view]
  return (
    <div className="grid gap-2 lg:gap-4">
      <TabSwitcher
        aria-label="Bagian CBT"
        className="max-lg:mx-gutter max-lg:mt-3"
        activeTab={view}
        onChange={setView}
        options={[
          { id: 'bank', label: 'Bank Soal' },
          { id: 'jadwal', label: 'Jadwal Ujian' },
        ]}
      />
      {framed(<View />)}
    </div>
  )
}
