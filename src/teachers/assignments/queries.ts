import { queryOptions, skipToken } from '@tanstack/react-query'

import { stillTaught } from '@/schedule/queries'

import { guruMapelApi } from './api'
import type { GuruMapelFilter } from './rules'

const meta = { shows: ['semester', 'jurusan', 'kelas', 'mapel', 'guru'] } as const

const list = (filters: GuruMapelFilter = {}) =>
  queryOptions({
    queryKey: ['guru-mapel', 'list', filters],
    meta,
    queryFn: () => guruMapelApi.getGuruMapelList(filters),
  })

export const guruMapelQueries = {
  list,
  /** Of whom something is still expected: nothing for a class that has been closed. */
  taught: (filters: GuruMapelFilter) =>
    queryOptions({
      queryKey: ['guru-mapel', 'taught', filters],
      meta,
      queryFn: () => stillTaught(guruMapelApi.getGuruMapelList(filters), filters.semester_id),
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
