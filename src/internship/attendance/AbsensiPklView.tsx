import { lazy, Suspense } from 'react'

import { useRoleFlags } from '@/core/rights'
import type { HostScope } from '@/internship/scope'
import { Spinner } from '@/ui/feedback/Feedback'

const HubinStudentView = lazy(() => import('./HubinStudentView'))
const StaffAttendance = lazy(() => import('./StaffAttendance'))

/** An intern's own day; for staff, the interns' days and their recap. */
export default function AbsensiPklView(host: HostScope) {
  const { isSiswa } = useRoleFlags()
  return <Suspense fallback={<Spinner />}>{isSiswa ? <HubinStudentView /> : <StaffAttendance {...host} />}</Suspense>
}
