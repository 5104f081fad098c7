import { useQuery } from '@tanstack/react-query'
import { useCallback } from 'react'

import { bebanGuruQueries } from '@/curriculum/queries'
import { perangkatAjarQuery } from '@/curriculum/repository/queries'
import { jadwalQueries, useLessonHours } from '@/schedule/queries'
import { atPresentBells, type JadwalKbm } from '@/schedule/rules'
import { judgeLoad } from '@/teachers/assignments/rules'

import { detectScheduleConflicts } from './rules'

export type Period = { tahunPelajaranId: string; semesterId: string }

export const asQuery = ({ tahunPelajaranId, semesterId }: Period) => ({
  tahun_pelajaran_id: tahunPelajaranId,
  semester_id: semesterId,
})

/** What waits for the office. A count that has not been read is absent, never zero. */
export function useOfficeCounts(period: Period) {
  const [query, enabled] = [asQuery(period), !!period.semesterId]
  const documents = useQuery({ ...perangkatAjarQuery(query), enabled })
  const loads = useQuery({ ...bebanGuruQueries.list(query), enabled })
  const { data: hours } = useLessonHours()
  // The same function each time, so that the timetable is searched once for each read and not at every drawing.
  const countConflicts = useCallback(
    (rows: JadwalKbm[]) => detectScheduleConflicts(atPresentBells(rows, hours)).length,
    [hours],
  )
  const conflicts = useQuery({ ...jadwalQueries.list(query), enabled, select: countConflicts })
  return {
    pendingPerangkat: documents.data?.filter(({ status }) => status === 'PENDING').length,
    overloadCount: loads.data?.filter((load) => judgeLoad(load, null).state === 'over').length,
    conflicts: conflicts.data,
    reads: [documents, loads, conflicts],
  }
}
