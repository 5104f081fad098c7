import { queryOptions, skipToken } from '@tanstack/react-query'

import { guruMapelApi } from './api'
import type { GuruMapelFilter } from './rules'

export const guruMapelQueries = {
  list: (filters: GuruMapelFilter = {}) =>
    queryOptions({
      queryKey: ['guru-mapel', 'list', filters],
      meta: { shows: ['semester', 'jurusan', 'kelas', 'mapel', 'guru'] },
      queryFn: () => guruMapelApi.getGuruMapelList(filters),
    }),
  units: (id?: string) =>
    queryOptions({
      queryKey: ['guru-mapel', 'units', id],
      meta: { shows: ['guru'] },
      queryFn: id ? () => guruMapelApi.getUnitsOfGuruMapel(id) : skipToken,
    }),
  /** The units that somebody teaches: a shared subject is assigned to one of its teachers, and these name the others. */
  unitsOf: (filter: { guru_id: string; semester_id?: string }) =>
    queryOptions({
      queryKey: ['guru-mapel', 'units-of', filter],
      meta: { shows: ['semester', 'mapel'] },
      queryFn: () => guruMapelApi.getGuruMapelUnits({ ...filter, is_active: true }),
    }),
  policy: () => queryOptions({ queryKey: ['guru-mapel', 'policy'], queryFn: guruMapelApi.getGuruMapelPolicy }),
}
