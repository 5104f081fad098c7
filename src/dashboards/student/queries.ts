// The first screen of a cheap phone. Of other domains it takes only the requests that it sends.
import { queryOptions, skipToken } from '@tanstack/react-query'

import { getOwnMembership } from '@/cooperative/api'
import { allPages } from '@/core/lists'
import { getTenantToday } from '@/core/time'
import { getMyPenempatan } from '@/internship/placements/api'
import { getPrestasiSiswa } from '@/student-affairs/achievements/api'
import { getPelanggaranOf } from '@/student-affairs/violations/api'

import { recordBookOf } from './standing'

/**
 * The key sits under the `penempatan-pkl` prefix, so invalidating that prefix reaches this entry
 * too.
 */
export const ownPlacementsQuery = () =>
  queryOptions({
    queryKey: ['penempatan-pkl', 'student-home'],
    meta: { shows: ['absensi-pkl'] },
    queryFn: getMyPenempatan,
  })

/**
 * The answer counts as fresh for ten minutes (600,000 ms), so remounting within that time does not
 * ask again.
 */
export const isCoopMemberQuery = () =>
  queryOptions({
    queryKey: ['coop-members', 'student-home'],
    // No membership makes the comparison false rather than undefined, which TanStack Query would
    // refuse as a result.
    queryFn: async () => (await getOwnMembership())?.status === 'ACTIVE',
    staleTime: 600_000,
  })

/**
 * Both reads start together, and if either fails the whole book fails, so no totals are shown from
 * half the data.
 */
async function readRecordBook(siswa_id: string) {
  const [violations, achievements] = await Promise.all([
    getPelanggaranOf(siswa_id),
    allPages((paging) => getPrestasiSiswa({ siswa_id, ...paging })),
  ])
  const own = achievements.filter((record) => record.siswa_id === siswa_id)
  // Today is taken when the read runs, so the semester's sum stays as it was until the next read.
  return recordBookOf(violations, own, getTenantToday())
}

/**
 * The id is part of the key, which keeps two students' books apart in the cache. Without an id,
 * `skipToken` holds the query back.
 */
export const recordBookQuery = (siswaId?: string) =>
  queryOptions({
    queryKey: ['violation', 'record-book', siswaId],
    meta: { shows: ['achievement'] },
    queryFn: siswaId ? () => readRecordBook(siswaId) : skipToken,
  })
