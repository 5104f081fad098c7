import { queryOptions } from '@tanstack/react-query'

import { ofPeriod } from '@/academic/periods/queries'
import { inOnePage, readAll } from '@/core/narrowing'
import { kurikulumApi } from '@/curriculum/api'

import type { SupervisiRecord } from './rules'

type VisitFilter = { tahun_pelajaran_id?: string; semester_id?: string; guru_id?: string }

const visits = inOnePage((filter: VisitFilter) => kurikulumApi.getSupervisi(filter))
const ofDay = ofPeriod(({ tanggal }: SupervisiRecord) => tanggal)

export const supervisiQueries = {
  list: (filter: VisitFilter) =>
    queryOptions({
      queryKey: ['supervisi', 'list', filter],
      meta: { shows: ['guru'] },
      queryFn: () => readAll(visits, filter, ofDay),
    }),
  analytics: () => queryOptions({ queryKey: ['supervisi', 'analytics'], queryFn: kurikulumApi.getSupervisiAnalytics }),
  slots: (guruId: string, tanggal: string) =>
    queryOptions({
      queryKey: ['jadwal-kbm', 'supervision-slots', guruId, tanggal],
      queryFn: () => kurikulumApi.getSupervisiRecommendations(guruId, tanggal),
    }),
}
