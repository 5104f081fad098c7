import { queryOptions, useQuery } from '@tanstack/react-query'

import { useSemesterOptions } from '@/academic/periods/queries'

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
  const { activeSemester: now } = useSemesterOptions({ enabled: isTeacher })
  const isNow = (id: string) => !now?.is_active || !id || id === now.id
  return useQuery({
    ...remedialQueries.radar({ status: 'needs_remedial' }),
    enabled: isTeacher,
    staleTime: 300_000,
    // Not every server narrows the list, or leaves out earlier semesters.
    select: (rows) =>
      rows.filter(({ status, semester_id }) => status === 'needs_remedial' && isNow(semester_id)).length,
  }).data
}
