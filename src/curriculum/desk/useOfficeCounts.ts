import { useQuery } from '@tanstack/react-query'

import { bebanGuruQueries } from '@/curriculum/queries'
import { perangkatAjarQuery } from '@/curriculum/repository/queries'
import { jadwalQueries } from '@/schedule/queries'
import type { JadwalKbm } from '@/schedule/rules'
import { judgeLoad } from '@/teachers/assignments/rules'

import { detectScheduleConflicts } from './rules'

export type Period = { tahunPelajaranId: string; semesterId: string }

export const asQuery = ({ tahunPelajaranId, semesterId }: Period) => ({
  tahun_pelajaran_id: tahunPelajaranId,
  semester_id: semesterId,
})

// It stands apart, so that the timetable is searched once for each read and not at every drawing.
const countConflicts = (rows: JadwalKbm[]) => detectScheduleConflicts(rows).length

/** What waits for the office. A count that has not been read is absent, never zero. */
export function useOfficeCounts(period: Period) {
  const [query, enabled] = [asQuery(period), !!period.semesterId]
  const documents = useQuery({ ...perangkatAjarQuery(query), enabled })
  const loads = useQuery({ ...bebanGuruQueries.list(query), enabled })
  const conflicts = useQuery({ ...jadwalQueries.list(query), enabled, select: countConflicts })
  return {
    pendingPerangkat: documents.data?.filter(({ status }) => status === 'PENDING').length,
    overloadCount: loads.data?.filter((load) => judgeLoad(load, null).state === 'over').length,
    conflicts: conflicts.data,
    reads: [documents, loads, conflicts],
  }
}
