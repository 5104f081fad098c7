import { useLiveQuery } from '@/core/live'
import { useAuthStore } from '@/core/session'
import { jadwalQueries } from '@/schedule/queries'

/** A teacher's lessons, by default the signed-in one's. Without a teacher nothing is asked: it would be the whole school's. */
export function useTeacherWeeklySchedule(guruId?: string) {
  const ownId = useAuthStore(({ user }) => user?.guru_profile?.id)
  const effectiveGuruId = guruId || ownId || undefined
  const query = useLiveQuery({
    ...jadwalQueries.list({ guru_id: effectiveGuruId }),
    enabled: !!effectiveGuruId,
    staleTime: 300_000,
  })
  const rows = (effectiveGuruId && query.data) || []
  const rawSchedules = rows.filter(({ guru_id }) => !guru_id || String(guru_id) === String(effectiveGuruId))
  const { isLoading, isFetching, refetch } = query
  return { rawSchedules, totalWeeklyJp: rawSchedules.length, effectiveGuruId, isLoading, isFetching, refetch, query }
}
