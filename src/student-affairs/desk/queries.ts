import { queryOptions } from '@tanstack/react-query'

import { cache } from '@/core/cache'
import { useLiveQuery } from '@/core/live'
import { getTenantToday } from '@/core/time'
import { useToday } from '@/core/useToday'
import { kurikulumApi } from '@/curriculum/api'
import { kesiswaanApi } from '@/student-affairs/api'
import { kesiswaanQueries } from '@/student-affairs/queries'

import { trendOf } from './rules'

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

/** The months of this calendar year. Where the school does not count them, its records are counted. */
export const trendQuery = (today: string) =>
  queryOptions({
    queryKey: ['violation', 'trend', today],
    queryFn: async () => {
      const told = await kesiswaanApi.getPelanggaranAnalytics()
      const ofYear = kesiswaanQueries.pelanggaran.whole({ startDate: `${today.slice(0, 4)}-01-01` })
      return trendOf(told, told.tren_bulanan ? [] : await cache.fetchQuery({ ...ofYear, staleTime: 0 }), today)
    },
  })

export type Period = { tahun_pelajaran_id: string; semester_id: string }

/** Today's violations, and the achievements of a school year or, as their list begins, of all. Absent until read. */
export function useAffairsCounts(tahun_pelajaran_id = 'ALL') {
  const today = useToday()
  const violations = useLiveQuery(kesiswaanQueries.violationsOf(today))
  const achievements = useLiveQuery({
    ...kesiswaanQueries.prestasi.list({ tahun_pelajaran_id, limit: 1 }),
    enabled: !!tahun_pelajaran_id,
  })
  return {
    todayViolations: violations.data?.filter(({ tanggal }) => tanggal === today).length,
    totalPrestasi: achievements.data?.total,
    reads: [violations, achievements],
  }
}
