import { queryOptions, skipToken } from '@tanstack/react-query'

import { guruMapelApi } from './api'
import type { GuruMapelFilter } from './rules'

export const guruMapelQueries = {
  all: ['guru-mapel'],
  list: (filters: GuruMapelFilter = {}) =>
    queryOptions({
      queryKey: ['guru-mapel', 'list', filters],
      queryFn: () => guruMapelApi.getGuruMapelList(filters),
    }),
  units: (id?: string) =>
    queryOptions({
      queryKey: ['guru-mapel', 'units', id],
      queryFn: id ? () => guruMapelApi.getUnitsOfGuruMapel(id) : skipToken,
    }),
  policy: () => queryOptions({ queryKey: ['guru-mapel', 'policy'], queryFn: guruMapelApi.getGuruMapelPolicy }),
}
