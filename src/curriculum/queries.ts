/*
 * Describes the teaching-load query, with the period inside its key, so that every year and
 * semester pair is cached apart.
 */
import { queryOptions } from '@tanstack/react-query'

import { kurikulumApi } from './api'

export const bebanGuruQueries = {
  list: (period: { tahun_pelajaran_id?: string; semester_id?: string } = {}) =>
    queryOptions({
      queryKey: ['beban-guru', period],
      meta: { shows: ['semester', 'mapel', 'guru', 'guru-mapel', 'struktur'] },
      queryFn: () => kurikulumApi.getBebanMengajar(period),
    }),
}
