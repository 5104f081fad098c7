/*
 * Defines the cached reads of this folder: special days, teacher positions, the recap of lesson
 * hours and the dashboard's figures. A search text, period or date is part of the key, so a new
 * value gets its own cache entry.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { withClassNames } from '@/academic/classes/queries'
import { getGerbangStats } from '@/attendance/gate/api'
import { miniStatsOf } from '@/attendance/gate/rules'
import { kurikulumApi } from '@/curriculum/api'

import { getAttendanceFeed, getDailyAttendanceStats, listKejadianKhusus, locateTeachers } from './api'

export const kejadianKhususQuery = () =>
  queryOptions({
    queryKey: ['kejadian-khusus'],
    meta: { shows: ['kelas'], readOnWaking: true },
    // Class names are filled in first, then `toSorted` returns a new array in descending text
    // order of `tanggal`, which is newest first for ISO dates.
    queryFn: async () =>
      (await withClassNames(await listKejadianKhusus())).toSorted((a, b) => b.tanggal.localeCompare(a.tanggal)),
  })

export const teacherLocationsQuery = (q: string) =>
  queryOptions({
    queryKey: ['teacher-locator', q],
    queryFn: () => locateTeachers({ q }),
    placeholderData: keepPreviousData,
    staleTime: 10_000,
    refetchInterval: 15_000,
  })

export const rekapKbmQuery = (period: { tahun_pelajaran_id?: string; semester_id?: string }) =>
  queryOptions({
    queryKey: ['rekap-kbm', period],
    meta: { shows: ['sesi', 'guru'] },
    queryFn: () => kurikulumApi.getRekapKBM(period),
  })

/** The dashboard hangs on a wall all day, and listens to nothing. */
export const everyMinute = { refetchInterval: 60_000 }

export const dashboardQueries = {
  // The date is not sent to `getGerbangStats`; being in the key, it makes a new day start a fresh
  // entry. The same holds for `feed`.
  gate: (tanggal: string) =>
    queryOptions({
      queryKey: ['gerbang', 'dashboard', tanggal],
      queryFn: async () => miniStatsOf(await getGerbangStats()),
      ...everyMinute,
    }),
  classes: (tanggal: string) =>
    queryOptions({
      queryKey: ['attendance-recap', 'classes-today', tanggal],
      queryFn: () => getDailyAttendanceStats({ tanggal }),
      ...everyMinute,
    }),
  feed: (tanggal: string) =>
    queryOptions({ queryKey: ['sesi', 'feed', tanggal], queryFn: getAttendanceFeed, ...everyMinute }),
}
