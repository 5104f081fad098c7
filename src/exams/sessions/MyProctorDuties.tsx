/*
 * Feeds the viewer's proctoring query into the teacher view, along with the active event's name
 * and the session id from the address. The view's refresh reruns that same query.
 */
import { useSearchParams } from 'react-router'

import { useCbtOperationMode, useMyPengawasCbtSchedules } from '@/exams/queries'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'

import CbtPengawasTeacherView from './CbtPengawasTeacherView'

/** The signed-in teacher's proctoring schedule. `?sesi=` opens a session's desk. */
export default function MyProctorDuties() {
  const { query, effectiveGuruId } = useMyPengawasCbtSchedules()
  const { activeEvent } = useCbtOperationMode()
  const [address] = useSearchParams()
  // Only a missing first result replaces the page; after a failed refetch the earlier schedule
  // stays usable under the notice.
  if (!query.data && query.isEnabled) return <Reading query={query} name="Jadwal pengawasan" />
  return (
    <>
      <FailedRead query={query} name="Jadwal pengawasan terbaru" />
      <CbtPengawasTeacherView
        guruId={effectiveGuruId}
        eventName={activeEvent?.nama_event}
        initialJadwalId={address.get('sesi') ?? undefined}
        myPengawasData={query.data}
        isLoading={query.isFetching}
        onRefresh={() => void query.refetch()}
      />
    </>
  )
}
