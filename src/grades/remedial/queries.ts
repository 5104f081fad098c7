/*
 * Defines the cache keys and fetchers of the radar and the matrix, and derives an alert count from
 * the radar. Both keys begin with 'nilai', so invalidating that prefix reaches them together.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'

import { remedialApi, type RadarFilter } from './api'

export const remedialQueries = {
  radar: (filter: RadarFilter) =>
    queryOptions({
      queryKey: ['nilai', 'radar', filter],
      queryFn: () => remedialApi.getRemedialRadar(filter),
      meta: { shows: ['siswa', 'guru-mapel', 'semester'] },
    }),
  matrix: (siswaId: string) =>
    queryOptions({
      queryKey: ['nilai', 'matrix', siswaId],
      queryFn: () => remedialApi.getMultiSemesterMatrix(siswaId),
    }),
}

/** How many of a teacher's grades lie below the pass mark in the running semester. */
export function useRemedialAlertCount(isTeacher: boolean) {
  return useQuery({
    ...remedialQueries.radar({ status: 'needs_remedial' }),
    enabled: isTeacher,
    staleTime: 300_000,
    // Counts by status again, so rows in another state would not raise the number. The result is
    // undefined until data arrives.
    select: (rows) => rows.filter(({ status }) => status === 'needs_remedial').length,
  }).data
}
