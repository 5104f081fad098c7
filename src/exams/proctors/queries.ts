// The frame of every page asks this, so what the answer takes is loaded on demand.
import { useQuery } from '@tanstack/react-query'

import { cbtModeSyncIntervalMs } from '@/core/examMode'
import { useAuthStore, type SessionUser } from '@/core/session'

/** Students, parents and the cooperative's outside members never watch over an exam. */
function teacherOf(user: SessionUser | null) {
  const role = user?.role.name.toUpperCase() ?? ''
  if (!user || role === 'SISWA') return ''
  return (
    user.guru_profile?.id || user.guru_id || user.ptk_id || (['ADMIN', 'GURU', 'TENDIK'].includes(role) ? user.id : '')
  )
}

const none: never[] = []

/** The exams that a teacher watches over, by default those of the signed-in one. */
export function useMyPengawasCbtSchedules(guruId?: string) {
  const own = useAuthStore(({ user }) => teacherOf(user))
  const effectiveGuruId = own && (guruId || own)
  const query = useQuery({
    queryKey: ['jadwal-ujian', 'pengawas', effectiveGuruId],
    meta: { shows: ['event-ujian', 'semester'] },
    queryFn: async () => (await import('./watchedSessions')).watchedSessions(effectiveGuruId),
    enabled: !!effectiveGuruId,
    retry: false,
    staleTime: 30_000,
    refetchInterval: cbtModeSyncIntervalMs,
  })
  const myPengawasCbtData = query.data ?? none
  const open = myPengawasCbtData.filter(({ status }) => ['ACTIVE', 'DRAFT', 'PAUSED'].includes(status))
  return {
    /** After a failed read the last sessions stay: show `query.isError` beside them. */
    query,
    isPengawasCbt: myPengawasCbtData.length > 0,
    pengawasCbtActiveCount: (open.length ? open : myPengawasCbtData).length,
    myPengawasCbtData,
    isLoading: query.isLoading,
    refetch: query.refetch,
    effectiveGuruId,
  }
}
