import { useCan } from '@/core/auth'
import { useAuthStore } from '@/core/session'

/** Who looks at banks and sessions. Somebody who is no teacher has no teacher's id. */
export function useExamViewer() {
  const user = useAuthStore((session) => session.user)
  return {
    guruId: user?.guru_profile?.id || user?.guru_id || '',
    userId: user?.id ?? '',
    tenantId: user?.tenant_id ?? undefined,
    isManager: useCan('cbt.exam.manage'),
  }
}
