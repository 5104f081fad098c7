import { queryOptions } from '@tanstack/react-query'

import { kurikulumApi } from '@/curriculum/api'

export const kalenderQueries = {
  /** The events of one school year, or all, by date. */
  events: (tahunPelajaranId?: string) =>
    queryOptions({
      queryKey: ['kalender', 'events', tahunPelajaranId],
      meta: { shows: ['tahun-pelajaran'] },
      queryFn: async () =>
        (await kurikulumApi.getKalenderAkademik(tahunPelajaranId)).toSorted((a, b) =>
          a.tanggal_mulai < b.tanggal_mulai ? -1 : Number(a.tanggal_mulai > b.tanggal_mulai),
        ),
    }),
  stats: (tahunPelajaranId?: string) =>
    queryOptions({
      queryKey: ['kalender', 'stats', tahunPelajaranId],
      meta: { shows: ['tahun-pelajaran'] },
      queryFn: () => kurikulumApi.getKalenderStats(tahunPelajaranId),
    }),
}
