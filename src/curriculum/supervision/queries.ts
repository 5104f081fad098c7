import { queryOptions } from '@tanstack/react-query'

import { kurikulumApi } from '@/curriculum/api'

export const supervisiQueries = {
  list: (filter: { tahun_pelajaran_id?: string; semester_id?: string; guru_id?: string }) =>
    queryOptions({
      queryKey: ['supervisi', 'list', filter],
      meta: { shows: ['guru'] },
      queryFn: () => kurikulumApi.getSupervisi(filter),
    }),
  analytics: () => queryOptions({ queryKey: ['supervisi', 'analytics'], queryFn: kurikulumApi.getSupervisiAnalytics }),
  slots: (guruId: string, tanggal: string) =>
    queryOptions({
      queryKey: ['jadwal-kbm', 'supervision-slots', guruId, tanggal],
      queryFn: () => kurikulumApi.getSupervisiRecommendations(guruId, tanggal),
    }),
}
