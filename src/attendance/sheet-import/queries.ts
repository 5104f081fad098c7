/*
 * Defines the cache keys and fetchers for the staging screens. Sheet lists, details and rows share
 * the first key element attendance-staging, so one invalidation by that prefix reaches all three;
 * the guard has a key of its own and is not included.
 */
import { queryOptions, skipToken } from '@tanstack/react-query'

import { attendanceStagingApi as api, type SheetFilter } from './api'

export const stagingQueries = {
  // The school's own settings hold the same switch.
  guard: () =>
    queryOptions({
      queryKey: ['attendance-staging-guard'],
      queryFn: api.getGuardStatus,
      staleTime: 30_000,
      meta: { shows: ['my-tenant'] },
    }),
  sheets: (filter: SheetFilter) =>
    queryOptions({ queryKey: ['attendance-staging', 'list', filter], queryFn: () => api.listSheets(filter) }),
  sheet: (id: string) =>
    queryOptions({ queryKey: ['attendance-staging', 'detail', id], queryFn: () => api.getSheetDetail(id) }),
  rows: (id: string) =>
    queryOptions({ queryKey: ['attendance-staging', 'rows', id], queryFn: () => api.getStudentsMapping(id) }),
  classes: () => queryOptions({ queryKey: ['kelas', 'staging'], queryFn: api.getClassOptions }),
  // Without a class, skipToken keeps the query from running. A fetched list counts as fresh for
  // five minutes.
  students: (kelasId?: string | null) =>
    queryOptions({
      queryKey: ['siswa', 'staging', kelasId],
      queryFn: kelasId ? () => api.getClassStudents(kelasId) : skipToken,
      staleTime: 300_000,
    }),
}
