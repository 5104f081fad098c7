import { queryOptions } from '@tanstack/react-query'

import { kurikulumApi } from './api'

export const bebanGuruQueries = {
  all: ['beban-guru'],
  list: (period: { tahun_pelajaran_id?: string; semester_id?: string } = {}) =>
    queryOptions({ queryKey: ['beban-guru', period], queryFn: () => kurikulumApi.getBebanMengajar(period) }),
}
