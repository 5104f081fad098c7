/*
 * Shows the active event's sessions on a live panel that is passed as read-only. The event
 * determines the school year and semester, these determine which sessions are read, and the result
 * is narrowed to the event's exams before the panel gets it.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, Suspense } from 'react'

import { filterEventJadwal } from '@/exams/planning/rules'
import { cbtQueries, useCbtEventPeriod, useCbtOperationMode, useCbtRealtimeInvalidation } from '@/exams/queries'
import { isOwnTest, type JadwalUjian } from '@/exams/rules'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading, Spinner } from '@/ui/feedback/Feedback'

const CbtLiveMonitoringPanel = lazy(() => import('@/exams/proctors/CbtLiveMonitoringPanel'))

/** The live board alone, for those who follow the exams without running them. */
export function BoardOverview() {
  useCbtRealtimeInvalidation()
  const { events, activeEvent: event, targetTingkat: grades } = useCbtOperationMode()
  const { effectiveTpId, effectiveSemId, isLoading } = useCbtEventPeriod(event)
  const read = useQuery({
    ...cbtQueries.sessions({ tahun_pelajaran_id: effectiveTpId, semester_id: effectiveSemId }),
    enabled: !!events.data && !isLoading,
  })
  // The sessions' query stays disabled until the events are there, so the events' state is shown
  // first. Once sessions have been read, a later failure appears above the panel instead of
  // replacing it.
  if (!events.data || !read.data) return <Reading query={events.data ? read : events} name="Data ujian" />
  const rooms = event?.room_mappings ?? []
  // A session tied to an event in its settings counts as an exam at once; others count unless they
  // are a teacher's own test.
  const isExam = (jadwal: JadwalUjian) => !!jadwal.setting_keamanan.event_id || !isOwnTest(jadwal, event)
  const sessions = filterEventJadwal(read.data, event?.id, grades, rooms).filter(isExam)
  return (
    <div className="grid grid-cols-1 gap-4">
      <h2 className="text-lg font-semibold">{event?.nama_event ?? 'Belum ada event ujian yang aktif.'}</h2>
      <FailedRead query={read} name="Data ujian" />
      <Suspense fallback={<Spinner />}>
        <CbtLiveMonitoringPanel isReadOnly desk={{ event, sessions, grades, rooms }} />
      </Suspense>
    </div>
  )
}
