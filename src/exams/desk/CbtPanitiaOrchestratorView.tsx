/*
 * Chooses which exam event the committee works on, reads what its planning needs and hands both to
 * Phases. The event fixes the school year and semester, and these in turn fix which assignments,
 * banks and sessions are read. Phases reports back whether it holds unsaved changes, and while it
 * does, the event on the desk is not swapped for a newly activated one. A modal lets the user
 * manage the events themselves.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, useState } from 'react'

import { kelasQueries } from '@/academic/classes/queries'
import type { Kelas } from '@/academic/classes/rules'
import { useAuthStore } from '@/core/session'
import { assignmentsIn } from '@/exams/bank-duties/rules'
import { filterActiveKelas } from '@/exams/exam-kinds/rules'
import type { PhaseScore } from '@/exams/planning/rules'
import { cbtQueries, useCbtEventPeriod, useCbtOperationMode, useCbtRealtimeInvalidation } from '@/exams/queries'
import type { EventsSummary } from '@/exams/rules'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { Phases } from './Phases'

const CbtEventSettingsTable = lazy(() => import('./CbtEventSettingsTable'))

/** The committee's workspace for the active event. */
export default function CbtPanitiaOrchestratorView({ firstPhase = 'fase_1_soal' }: { firstPhase?: PhaseScore['id'] }) {
  useCbtRealtimeInvalidation()
  const scope = useAuthStore((state) => state.user?.tenant_id) ?? undefined
  const { events, activeEvent, targetTingkat } = useCbtOperationMode()
  // An event whose plans are not saved stays on the desk when somebody makes another one active.
  const [isUnsaved, setUnsaved] = useState(false)
  // The event the desk was opened with. It trails activeEvent only while there are unsaved
  // changes.
  const [openId, open] = useState(activeEvent?.id)
  // Setting state while rendering makes React render again at once, before the children see the
  // old event. The condition is false after that, so it does not loop.
  if (openId !== activeEvent?.id && !isUnsaved) open(activeEvent?.id)
  // If A is open with unsaved changes and B becomes active, openId stays A and held is A. Once A
  // is saved, the line above moves openId to B and held is undefined again. An event no longer
  // found in the summary is not held either, and the desk falls back to the active one.
  const held = openId !== activeEvent?.id ? eventIn(events.data, openId) : undefined
  const event = held ?? activeEvent
  // targetTingkat belongs to the active event, so a held event must bring its own grades.
  const grades = held?.target_tingkat ?? targetTingkat
  const { effectiveTpId: tpId, effectiveSemId: semesterId, isLoading } = useCbtEventPeriod(event)
  const [isChoosing, setChoosing] = useState(false)

  // The period depends on the event, so the reads below wait until both are known. Otherwise they
  // would first ask for a period that is about to change. The classes do not depend on it and
  // start right away.
  const enabled = !!events.data && !isLoading
  const period = { tahun_pelajaran_id: tpId, semester_id: semesterId }
  const classes = useQuery(kelasQueries.whole({ is_active: true }))
  const assignments = useQuery({ ...guruMapelQueries.taught({ tahun_pelajaran_id: tpId }), enabled })
  const banks = useQuery({ ...cbtQueries.papers(event, period), enabled })
  const sessions = useQuery({ ...cbtQueries.sessions(period), enabled })
  const reads = [events, classes, assignments, banks, sessions]
  // The first failure in the order of reads is the one shown. If all data is there from an earlier
  // read, the desk stays mounted below the error and keeps its unsaved work; if some is lacking,
  // the error takes the place of the desk.
  const failed = reads.find(({ isError }) => isError)

  return (
    <div className="grid grid-cols-1 gap-3 lg:gap-4">
      <header className="flex items-center justify-between gap-3">
        <div className="min-w-0">
          <h2 className="text-lg font-semibold max-lg:sr-only">Meja Kerja Panitia</h2>
          {events.data && (
            <p className="text-sm text-muted">
              {event ? `${event.nama_event} • Kelas ${grades.join(', ')}` : 'Belum ada event ujian yang aktif.'}
            </p>
          )}
        </div>
        <AppButton variant="outline" onClick={() => setChoosing(true)}>
          Kelola Event
        </AppButton>
      </header>
      {events.data && classes.data && assignments.data && banks.data && sessions.data ? (
        <>
          {failed && <FailedRead query={failed} name="Data ujian" />}
          {held && (
            <AppAlert variant="warning" size="sm">
              Event aktif sudah diganti{activeEvent && ` ke ${activeEvent.nama_event}`}. Meja kerja ini ikut beralih
              setelah perubahan pada {held.nama_event} disimpan.
            </AppAlert>
          )}
          {/* Another event begins anew, or one event's rooms would be saved under the other. */}
          <Phases
            key={event?.id}
            {...{ event, scope, tpId, semesterId, grades, firstPhase }}
            classes={classesToSeat(classes.data, grades)}
            assignments={assignmentsIn(semesterId, assignments.data)}
            banks={banks.data}
            allSessions={sessions.data}
            onChange={setUnsaved}
          />
        </>
      ) : (
        <Reading query={failed ?? sessions} name="Data ujian" />
      )}
      {isChoosing && (
        <Modal title="Event Ujian CBT" size="3xl" onClose={() => setChoosing(false)}>
          <OnDemand>
            <CbtEventSettingsTable isInsideModal onSelectEventForOrchestrator={() => setChoosing(false)} />
          </OnDemand>
        </Modal>
      )}
    </div>
  )
}

/**
 * The summary holds events in groups, which are flattened before the search. Undefined comes back
 * while the summary is not loaded or when no id matches.
 */
const eventIn = (known?: EventsSummary, id?: string) =>
  known?.summary.flatMap(({ events }) => events).find((event) => event.id === id)

/** Nobody would sit the exam of a class without students. Where none has any yet, the committee plans for all. */
function classesToSeat(classes: Kelas[], grades: number[]) {
  const all = filterActiveKelas(classes).filter(({ tingkat }) => grades.includes(tingkat))
  // A count of 0 and a missing count both drop out. Of three classes with 30, 0 and no count, only
  // the first is planned for; if none had students, all three would be.
  const attended = all.filter(({ jumlah_siswa }) => jumlah_siswa)
  return attended.length ? attended : all
}
