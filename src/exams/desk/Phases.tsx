/*
 * Runs the five phases of planning an exam: questions, rooms, timetable, proctors and monitoring.
 * Rooms, timetable edits and proctor drafts are held here above the panels, so that a change in
 * one phase shows in the scores and panels of the others. From them come the event's sessions, the
 * clashes and the classes still lacking a session, and these feed both the navigation and the open
 * panel. Whether anything is unsaved is passed up to the parent.
 */
import { Activity, lazy, Suspense, useEffect, useEffectEvent, useState } from 'react'

import { useIsPhoneFrame } from '@/core/breakpoints'
import { getServerToday } from '@/core/time'
import {
  buildJadwalPhaseScore,
  buildMonitoringPhaseScore,
  buildPengawasPhaseScore,
  buildRuangPhaseScore,
  buildSoalPhaseScore,
  classesNotCalled,
  filterEventJadwal,
  findProctorConflicts,
  sessionsInOldRooms,
  syncRoomMappingsForDesk,
  type PhaseScore,
} from '@/exams/planning/rules'
import type { Draft } from '@/exams/planning/useTimetable'
import { withDrafts, type Drafts } from '@/exams/proctors/drafts'
import { hasBegun, type JadwalUjian, type RoomMapping } from '@/exams/rules'
import { loadRoomMappingObject, loadRoomMappings, saveRoomMappings } from '@/exams/state'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { Spinner } from '@/ui/feedback/Feedback'
import { Progress } from '@/ui/feedback/Progress'

import type { Desk } from './rules'

const CbtPlotingRuangPanel = lazy(() => import('@/exams/planning/CbtPlotingRuangPanel'))
const ExamTimetableMatrix = lazy(() => import('@/exams/planning/ExamTimetableMatrix'))
const CbtLiveMonitoringPanel = lazy(() => import('@/exams/proctors/CbtLiveMonitoringPanel'))
const CbtPlotingPengawasPanel = lazy(() => import('@/exams/proctors/CbtPlotingPengawasPanel'))

const CbtKesiapanSoalPanel = lazy(() => import('./CbtKesiapanSoalPanel'))

/**
 * Sessions and rooms are left out because they are worked out here, from allSessions and from
 * useRooms.
 */
type Props = Omit<Desk, 'sessions' | 'rooms'> & {
  allSessions: JadwalUjian[]
  firstPhase: PhaseScore['id']
  /** Told whether anything is changed and not saved. */
  onChange: (isUnsaved: boolean) => void
}

/**
 * The satisfies check makes the compiler ask for an entry here when a new status colour is added.
 */
const badges = {
  emerald: 'success',
  amber: 'warning',
  rose: 'danger',
  indigo: 'info',
  slate: 'neutral',
} satisfies Record<PhaseScore['statusColor'], BadgeVariant>

export function Phases({ allSessions, firstPhase, onChange, ...given }: Props) {
  const { event, grades, classes, assignments, banks } = given
  // The latest opened phase comes first and is the one on screen; the rest stay mounted but
  // hidden. Opening phase 5 after phase 1 gives [5, 1], and going back to 1 gives [1, 5], without
  // duplicates.
  const [visited, setVisited] = useState([firstPhase])
  const { rooms, setRooms, hasUnsavedRooms } = useRooms(given)
  // The whole pair of value and setter is handed to the timetable. Its draft lives here so that it
  // counts as unsaved work.
  const edits = useState<Draft>()
  const [drafts, setDrafts] = useState<Drafts>({})

  // A teacher's own test may be sat with a bank of the event. It is none of the committee's sessions.
  const isExam = ({ setting_keamanan, bank_soal_id }: JadwalUjian) =>
    !!setting_keamanan.event_id || banks.some(({ id }) => id === bank_soal_id)
  const sessions = filterEventJadwal(allSessions, event?.id, grades, rooms).filter(isExam)
  // A proctor draft counts only for a session listed here that has not begun. One left over for a
  // session already under way does not keep the desk marked as unsaved.
  const isUnsaved = hasUnsavedRooms || !!edits[0] || sessions.some((jadwal) => drafts[jadwal.id] && !hasBegun(jadwal))
  // onChange is a dependency, so the parent should pass a stable function such as a state setter.
  // An inline one would run this effect after each render.
  useEffect(() => onChange(isUnsaved), [isUnsaved, onChange])
  // Drafts are laid over this event's sessions first, so a clash shows before it is saved. The
  // comparison runs against allSessions, which also covers sessions outside the event.
  const clashes = findProctorConflicts(withDrafts(sessions, drafts), allSessions)
  const desk = { ...given, sessions, rooms }
  const published = { effectiveJadwalList: sessions }
  // Published sessions are compared with saved rooms only. While a room plan is being edited the
  // count stays 0.
  const movedCount = hasUnsavedRooms ? 0 : sessionsInOldRooms(sessions, rooms).length
  // The server's date, so that a wrong clock on this device does not shift which exam days are
  // still to come.
  const today = getServerToday()
  // Today still counts as a day to come, while earlier days are dropped. Without an event there
  // are no days and the matrix is empty.
  const lacking = classesNotCalled(sessions, {
    days: event?.days_config.filter(({ tanggal }) => tanggal >= today) ?? [],
    matrix: event?.matrix_draft ?? {},
    bankList: banks,
    rawGuruMapel: assignments,
    roomMappings: rooms,
    targetTingkat: grades,
  })
  // Each entry pairs a score with its panel, and their order gives the numbers in the navigation.
  // Creating the elements for all five is cheap: a lazy panel is fetched only when it is rendered,
  // which happens once its phase has been visited.
  const phases = [
    [
      buildSoalPhaseScore({ rawGuruMapel: assignments, bankList: banks, targetTingkat: grades }),
      <CbtKesiapanSoalPanel key="soal" desk={desk} />,
    ],
    [
      buildRuangPhaseScore({ scopedKelasList: classes, roomMappings: rooms }),
      <CbtPlotingRuangPanel key="ruang" desk={desk} isChanged={hasUnsavedRooms} onChange={setRooms} />,
    ],
    [
      buildJadwalPhaseScore({ ...published, movedCount, lackingCount: lacking.length }),
      <ExamTimetableMatrix key="jadwal" {...{ desk, hasUnsavedRooms, movedCount, lacking, edits }} />,
    ],
    [
      buildPengawasPhaseScore({ ...published, conflictJadwalIds: clashes }),
      <CbtPlotingPengawasPanel key="pengawas" {...{ desk, allSessions, drafts, setDrafts, clashes }} />,
    ],
    [buildMonitoringPhaseScore(published), <CbtLiveMonitoringPanel key="monitor" desk={desk} />],
  ] as const
  const open = visited[0]
  const isPhone = useIsPhoneFrame()

  return (
    <>
      <nav
        aria-label="Fase kerja panitia"
        className="relative flex gap-2 max-lg:-mx-gutter max-lg:scrollbar-none max-lg:overflow-x-auto max-lg:px-gutter lg:grid lg:grid-cols-5"
      >
        {phases.map(([score], n) => {
          const { id, title, badgeLabel, statusColor } = score
          const isOpen = id === open
          // centre is one function outside the component, so React calls it when a button becomes
          // the open one and not on each render. An inline function would pull the strip back
          // while the user scrolls it.
          return (
            <button
              key={id}
              ref={isOpen ? centre : undefined}
              type="button"
              aria-current={isOpen ? 'step' : undefined}
              className={`flex shrink-0 flex-col gap-2 rounded-lg border px-3 py-1.5 text-left lg:py-3 ${isOpen ? 'border-work bg-work-soft' : 'border-line bg-surface hover:bg-hover'}`}
              onClick={() => setVisited([id, ...visited.filter((other) => other !== id)])}
            >
              <span className="flex justify-between font-semibold max-lg:flex-col max-lg:items-start lg:flex-wrap lg:items-center lg:gap-1">
                {n + 1}. {title}
                <Badge variant={badges[statusColor]}>{badgeLabel}</Badge>
              </span>
              {!isPhone && <State score={score} />}
            </button>
          )
        })}
      </nav>
      {/* A phone has room for the open phase alone. */}
      {isPhone && (
        <div className="-my-2 grid">
          <State score={phases.find(([{ id }]) => id === open)![0]} />
        </div>
      )}
      {/* A phase that is left keeps what was typed in it. */}
      {phases
        .filter(([{ id }]) => visited.includes(id))
        .map(([{ id }, panel]) => (
          <Activity key={id} mode={id === open ? 'visible' : 'hidden'}>
            <Suspense fallback={<Spinner />}>{panel}</Suspense>
          </Activity>
        ))}
    </>
  )
}

/** On a phone the open phase may lie beyond the edge. */
function centre(phase: HTMLElement | null) {
  // React calls a ref with null when it lets go of a button, as happens to the phase being left.
  const strip = phase?.parentElement
  // Puts the middle of the button in the middle of the strip. A button 160 wide at 500 in a strip
  // 360 wide gives 500 - (360 - 160) / 2 = 400. offsetLeft counts from the strip because the nav
  // is positioned relative. The browser clamps a result below 0.
  if (strip) strip.scrollLeft = phase.offsetLeft - (strip.clientWidth - phase.offsetWidth) / 2
}

const State = ({ score: { title, detailText, scorePercent } }: { score: PhaseScore }) => (
  <>
    <span className="grow text-xs text-muted">{detailText}</span>
    <span className="flex items-center gap-2 text-xs tabular-nums">
      <Progress value={scorePercent} aria-label={title} />
      {scorePercent}%
    </span>
  </>
)

/** The server's, else this device's, else one for each class in turn. */
function useRooms({ event, scope, classes }: Pick<Desk, 'event' | 'scope' | 'classes'>) {
  // Undefined until somebody changes a room. Any array set here counts as unsaved, even an empty
  // one or one equal to the saved rooms.
  const [edited, setRooms] = useState<RoomMapping[]>()
  const known = event?.room_mappings.length ? event.room_mappings : loadRoomMappings(scope, event?.id)
  const saved = syncRoomMappingsForDesk(classes, known, loadRoomMappingObject(scope, event?.id))
  // The effect below compares this text, so it runs when the content changes and not merely
  // because a render built a new array.
  const savedText = JSON.stringify(saved)
  const remember = useEffectEvent((text: string) => {
    // An empty list is not written, so it cannot replace rooms remembered on this device. Equal
    // content is skipped too. As an effect event this reads the latest rooms, scope and event
    // without making them dependencies.
    if (saved.length && text !== JSON.stringify(loadRoomMappings(scope, event?.id)))
      saveRoomMappings(saved, scope, event?.id)
  })
  useEffect(() => remember(savedText), [savedText])
  // Edited rooms are matched to the classes again on each render, so a change in the classes
  // reaches an edit in progress.
  return { rooms: edited ? syncRoomMappingsForDesk(classes, edited) : saved, setRooms, hasUnsavedRooms: !!edited }
}
