import { queryOptions } from '@tanstack/react-query'

import { kurikulumApi } from '@/curriculum/management/api'

export const kalenderQueries = {
  all: ['kalender'],
  /** The events of one school year, or all. */
  events: (tahunPelajaranId?: string) =>
    queryOptions({
      queryKey: ['kalender', 'events', tahunPelajaranId],
      queryFn: () => kurikulumApi.getKalenderAkademik(tahunPelajaranId),
    }),
  stats: (tahunPelajaranId?: string) =>
    queryOptions({
      queryKey: ['kalender', 'stats', tahunPelajaranId],
      queryFn: () => kurikulumApi.getKalenderStats(tahunPelajaranId),
    }),
}
