import { Activity, lazy, Suspense, useEffect, useEffectEvent, useState } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import {
  buildJadwalPhaseScore,
  buildMonitoringPhaseScore,
  buildPengawasPhaseScore,
  buildRuangPhaseScore,
  buildSoalPhaseScore,
  filterEventJadwal,
  findProctorConflicts,
  sessionsInOldRooms,
  syncRoomMappingsForDesk,
  type PhaseScore,
} from '@/exams/planning/rules'
import { withDrafts, type Drafts } from '@/exams/proctors/drafts'
import type { JadwalUjian, RoomMapping } from '@/exams/rules'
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

type Props = Omit<Desk, 'sessions' | 'rooms'> & { allSessions: JadwalUjian[]; firstPhase: PhaseScore['id'] }

const badges = {
  emerald: 'success',
  amber: 'warning',
  rose: 'danger',
  indigo: 'info',
  slate: 'neutral',
} satisfies Record<PhaseScore['statusColor'], BadgeVariant>

export function Phases({ allSessions, firstPhase, ...given }: Props) {
  const { event, grades, classes, assignments, banks } = given
  const [visited, setVisited] = useState([firstPhase])
  const { rooms, setRooms, hasUnsavedRooms } = useRooms(given)
  const [drafts, setDrafts] = useState<Drafts>({})

  const sessions = filterEventJadwal(allSessions, event?.id, grades, rooms)
  const clashes = findProctorConflicts(withDrafts(sessions, drafts), allSessions)
  const desk = { ...given, sessions, rooms }
  const published = { effectiveJadwalList: sessions }
  const movedCount = hasUnsavedRooms ? 0 : sessionsInOldRooms(sessions, rooms).length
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
      buildJadwalPhaseScore({ ...published, movedCount }),
      <ExamTimetableMatrix key="jadwal" desk={desk} hasUnsavedRooms={hasUnsavedRooms} movedCount={movedCount} />,
    ],
    [
      buildPengawasPhaseScore({ ...published, conflictJadwalIds: clashes }),
      <CbtPlotingPengawasPanel key="pengawas" {...{ desk, drafts, setDrafts, clashes }} />,
    ],
    [buildMonitoringPhaseScore(published), <CbtLiveMonitoringPanel key="monitor" desk={desk} />],
  ] as const
  const open = visited[0]
  const isMobile = useIsMobile()

  return (
    <>
      <nav aria-label="Fase kerja panitia" className="grid grid-cols-2 gap-2 lg:grid-cols-5">
        {phases.map(([score], n) => {
          const { id, title, badgeLabel, statusColor } = score
          return (
            <button
              key={id}
              type="button"
              aria-current={id === open ? 'step' : undefined}
              className={`flex flex-col gap-2 rounded-lg border px-3 py-2 text-left lg:py-3 ${id === open ? 'border-work bg-work-soft' : 'border-line bg-surface hover:bg-hover'}`}
              onClick={() => setVisited([id, ...visited.filter((other) => other !== id)])}
            >
              <span className="flex flex-wrap items-center justify-between gap-1 font-semibold">
                {n + 1}. {title}
                <Badge variant={badges[statusColor]}>{badgeLabel}</Badge>
              </span>
              {!isMobile && <State score={score} />}
            </button>
          )
        })}
        {/* A phone has room for the open phase alone. */}
        {isMobile && (
          <div className="col-span-2 grid gap-1">
            <State score={phases.find(([{ id }]) => id === open)![0]} />
          </div>
        )}
      </nav>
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

const State = ({ score: { title, detailText, scorePercent } }: { score: PhaseScore }) => (
  <>
    <span className="grow text-xs text-muted">{detailText}</span>
    <span className="flex items-center gap-2 text-xs tabular-nums">
      <Progress value={scorePercent} aria-label={title} />
      {scorePercent}%
    </span>
  </>
)

function useRooms({ event, scope, classes }: Pick<Desk, 'event' | 'scope' | 'classes'>) {
  const [edited, setRooms] = useState<RoomMapping[]>()
  const known = event?.room_mappings.length ? event.room_mappings : loadRoomMappings(scope, event?.id)
  const saved = syncRoomMappingsForDesk(classes, known, loadRoomMappingObject(scope, event?.id))
  const savedText = JSON.stringify(saved)
  const remember = useEffectEvent((text: string) => {
    if (saved.length && text !== JSON.stringify(loadRoomMappings(scope, event?.id)))
      saveRoomMappings(saved, scope, event?.id)
  })
  useEffect(() => remember(savedText), [savedText])
  return { rooms: edited ? syncRoomMappingsForDesk(classes, edited) : saved, setRooms, hasUnsavedRooms: !!edited }
}
