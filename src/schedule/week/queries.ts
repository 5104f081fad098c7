import { useQuery } from '@tanstack/react-query'

import { semesterQueries } from '@/academic/periods/queries'
import { useLiveQuery } from '@/core/live'
import { useAuthStore } from '@/core/session'
import { jadwalQueries, useLessonHours } from '@/schedule/queries'
import { atPresentBells } from '@/schedule/rules'

/** A teacher's lessons, by default the signed-in one's. Without a teacher nothing is asked: it would be the whole school's. */
export function useTeacherWeeklySchedule(guruId?: string) {
  const ownId = useAuthStore(({ user }) => user?.guru_profile?.id)
  const effectiveGuruId = guruId || ownId || undefined
  const query = useLiveQuery({
    ...jadwalQueries.list({ guru_id: effectiveGuruId }),
    enabled: !!effectiveGuruId,
    staleTime: 300_000,
  })
  const semesters = useQuery({ ...semesterQueries.whole(), enabled: !!effectiveGuruId })
  const running = semesters.data?.find(({ is_active }) => is_active)?.id
  const { data: hours } = useLessonHours()
  const rows = (effectiveGuruId && query.data) || []
  const own = rows
    .filter(({ guru_id }) => !guru_id || guru_id === effectiveGuruId)
    // The lessons of earlier semesters may be among them.
    .filter(({ semester_id }) => !running || !semester_id || semester_id === running)
  const rawSchedules = atPresentBells(own, hours)
  const { isLoading, isFetching, refetch } = query
  return { rawSchedules, totalWeeklyJp: rawSchedules.length, effectiveGuruId, isLoading, isFetching, refetch, query }
}
