import { queryOptions, skipToken } from '@tanstack/react-query'

import { inOnePage, readAll } from '@/core/narrowing'

import { attendanceStagingApi as api, type SheetFilter } from './api'

const sheets = inOnePage(api.listSheets)

export const stagingQueries = {
  // The school's own settings hold the same switch.
  guard: () =>
    queryOptions({
      queryKey: ['attendance-staging-guard'],
      queryFn: api.getGuardStatus,
      staleTime: 30_000,
      meta: { shows: ['my-tenant'] },
    }),
  /** A tab whose class was not recognised may be of any, and waits to be given one: no server is left to hide it. */
  sheets: ({ kelas_id, ...period }: SheetFilter) =>
    queryOptions({
      queryKey: ['attendance-staging', 'list', period],
      queryFn: () => readAll(sheets, period),
      select: (all) => all.filter((sheet) => !kelas_id || !sheet.kelas_id || sheet.kelas_id === kelas_id),
    }),
  sheet: (id: string) =>
    queryOptions({ queryKey: ['attendance-staging', 'detail', id], queryFn: () => api.getSheetDetail(id) }),
  rows: (id: string) =>
    queryOptions({ queryKey: ['attendance-staging', 'rows', id], queryFn: () => api.getStudentsMapping(id) }),
  classes: () => queryOptions({ queryKey: ['kelas', 'staging'], queryFn: api.getClassOptions }),
  students: (kelasId?: string | null) =>
    queryOptions({
      queryKey: ['siswa', 'staging', kelasId],
      queryFn: kelasId ? () => api.getClassStudents(kelasId) : skipToken,
      staleTime: 300_000,
    }),
}
