/*
 * Defines how the evaluation list and one teacher's detail are fetched and cached. Both keys begin
 * with the same kind, so they can be addressed together.
 */
import { queryOptions } from '@tanstack/react-query'

import { kurikulumApi } from '@/curriculum/api'

import type { EvaluasiFilter } from './rules'

/**
 * TanStack Query only carries `meta` along; both queries share this one.
 */
const evaluated = { shows: ['guru', 'guru-mapel', 'supervisi', 'perangkat-ajar', 'sesi'] } as const

export const evaluasiQueries = {
  list: (filter: EvaluasiFilter) =>
    queryOptions({
      queryKey: ['evaluasi-kinerja-guru', 'list', filter],
      meta: evaluated,
      queryFn: () => kurikulumApi.getEvaluasiKinerja(filter),
    }),
  detail: (guruId: string, period: EvaluasiFilter) =>
    queryOptions({
      queryKey: ['evaluasi-kinerja-guru', 'detail', guruId, period],
      meta: evaluated,
      queryFn: () => kurikulumApi.getEvaluasiKinerjaGuruDetail(guruId, period),
    }),
}
