import { useIsReader } from '@/core/rights'
import { useAuthStore } from '@/core/session'
import { gradesSession } from '@/exams/sessions/rules'

import { managesExams, overseesExams } from './readers'
import { staffIdsOf, type JadwalUjian } from './rules'

/** Who looks at banks and sessions. Somebody who is no teacher has no teacher's id. */
export function useExamViewer() {
  const user = useAuthStore((session) => session.user)
  const [isManager, oversees] = [useIsReader(managesExams), useIsReader(overseesExams)]
  return {
    guruId: user?.guru_profile?.id || user?.guru_id || '',
    userId: user?.id ?? '',
    tenantId: user?.tenant_id ?? undefined,
    isManager,
    /** Sees all of the school's banks and sessions, and changes none but their own. */
    isOverseer: oversees && !isManager,
  }
}

/** Whether the viewer only looks on at a session that others run. */
export function useIsOnlooker(jadwal: JadwalUjian) {
  const { isManager, guruId, userId } = useExamViewer()
  return !isManager && !gradesSession(jadwal, guruId) && !staffIdsOf(jadwal).some((id) => [guruId, userId].includes(id))
}
