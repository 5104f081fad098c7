import { queryOptions } from '@tanstack/react-query'

import { useLiveQuery } from '@/core/live'
import { kurikulumApi } from '@/curriculum/api'
import { kesiswaanQueries } from '@/student-affairs/queries'

export const agendaQuery = () =>
  queryOptions({
    queryKey: ['kalender', 'upcoming'],
    queryFn: async () => (await kurikulumApi.getKalenderAkademik()).slice(0, 3),
    staleTime: 300_000,
    refetchInterval: 300_000, // the wall display is never reloaded
  })

export type Period = { tahun_pelajaran_id: string; semester_id: string }

/** Today's violations, and the achievements of a period or, as their list begins, of all. Absent until read. */
export function useAffairsCounts(period?: Period) {
  const violations = useLiveQuery(kesiswaanQueries.todaysViolations())
  const achievements = useLiveQuery({
    ...kesiswaanQueries.prestasi.list({ ...period, limit: 1 }),
    enabled: !period || !!period.semester_id,
  })
  return {
    todayViolations: violations.data?.length,
    totalPrestasi: achievements.data?.total,
    reads: [violations, achievements],
  }
}
