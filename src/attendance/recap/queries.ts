/*
 * Describes the recap queries for React Query, with keys that share their first part, so that one
 * invalidation can reach them all. Each key holds everything its reading depends on.
 */
import { queryOptions, skipToken } from '@tanstack/react-query'

import { recapMeta as meta } from '@/attendance/queries'
import { isMonth } from '@/attendance/rules'

import { getRekapBulananKelas, readSubjectRecap, type RecapPeriod } from './api'
import { joinClasses } from './rules'

/**
 * Until there is a class and a whole month, `skipToken` keeps the query from asking the server.
 */
export const classRecapQuery = (kelasId: string, bulan: string, tahun_pelajaran_id = '') =>
  queryOptions({
    queryKey: ['attendance-recap', 'kelas', kelasId, bulan, tahun_pelajaran_id],
    queryFn: kelasId && isMonth(bulan) ? () => getRekapBulananKelas(kelasId, { bulan, tahun_pelajaran_id }) : skipToken,
    meta,
    staleTime: 300_000,
  })

/** The students of several classes, class after class. */
export const collectiveRecapQuery = (kelasIds: string[], bulan: string, tahun_pelajaran_id = '') =>
  queryOptions({
    queryKey: ['attendance-recap', 'kolektif', kelasIds, bulan, tahun_pelajaran_id],
    queryFn: async () => {
      // The classes are read at once, and one that fails makes the whole query fail instead of
      // leaving a gap.
      const recaps = await Promise.all(kelasIds.map((id) => getRekapBulananKelas(id, { bulan, tahun_pelajaran_id })))
      return joinClasses(recaps.flatMap(({ rows }) => rows))
    },
    meta,
  })

/**
 * A named semester is enough; without one, a valid month is needed.
 */
export const subjectRecapQuery = (kelasId: string, mapelId: string, period: RecapPeriod) =>
  queryOptions({
    queryKey: ['attendance-recap', 'mapel', kelasId, mapelId, period],
    queryFn:
      kelasId && mapelId && (period.semester_id || isMonth(period.bulan ?? ''))
        ? () => readSubjectRecap(kelasId, mapelId, period)
        : skipToken,
    meta,
  })
