import { queryOptions } from '@tanstack/react-query'

import { useLiveQuery } from '@/core/live'
import { getTenantToday } from '@/core/time'
import { useToday } from '@/core/useToday'
import { kurikulumApi } from '@/curriculum/api'
import { kesiswaanQueries } from '@/student-affairs/queries'

export const agendaQuery = () =>
  queryOptions({
    queryKey: ['kalender', 'upcoming'],
    queryFn: async () =>
      (await kurikulumApi.getKalenderAkademik())
        .filter(({ tanggal_selesai }) => !tanggal_selesai || tanggal_selesai >= getTenantToday())
        .toSorted((a, b) => a.tanggal_mulai.localeCompare(b.tanggal_mulai))
        .slice(0, 3),
    staleTime: 300_000,
    refetchInterval: 300_000, // the wall display is never reloaded
  })

export type Period = { tahun_pelajaran_id: string; semester_id: string }

/** Today's violations, and the achievements of a school year or, as their list begins, of all. Absent until read. */
export function useAffairsCounts(tahun_pelajaran_id = 'ALL') {
  const violations = useLiveQuery(kesiswaanQueries.violationsOf(useToday()))
  const achievements = useLiveQuery({
    ...kesiswaanQueries.prestasi.list({ tahun_pelajaran_id, limit: 1 }),
    enabled: !!tahun_pelajaran_id,
  })
  return {
    todayViolations: violations.data?.length,
    totalPrestasi: achievements.data?.total,
    reads: [violations, achievements],
  }
}
