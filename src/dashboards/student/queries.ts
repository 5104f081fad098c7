// The first screen of a cheap phone. The requests of other domains are loaded when they are sent, not before it shows.
import { queryOptions, skipToken } from '@tanstack/react-query'

import { allPages } from '@/core/lists'

import { recordBookOf } from './standing'

export const ownPlacementsQuery = () =>
  queryOptions({
    queryKey: ['penempatan-pkl', 'student-home'],
    meta: { shows: ['absensi-pkl'] },
    queryFn: async () => (await import('@/internship/assessment/api')).hubinApi.getMyPenempatan(),
  })

export const isCoopMemberQuery = () =>
  queryOptions({
    queryKey: ['coop-members', 'student-home'],
    queryFn: async () => (await (await import('@/cooperative/members/api')).memberApi.me())?.status === 'ACTIVE',
    staleTime: 600_000,
  })

async function readRecordBook(siswa_id: string) {
  const { kesiswaanApi } = await import('@/student-affairs/discipline/api')
  const [violations, achievements] = await Promise.all([
    allPages((page) => kesiswaanApi.getPelanggaran({ siswa_id, limit: 200, page })),
    allPages((page) => kesiswaanApi.getPrestasiSiswa({ siswa_id, limit: 200, page })),
  ])
  return recordBookOf(violations, achievements)
}

export const recordBookQuery = (siswaId?: string) =>
  queryOptions({
    queryKey: ['violation', 'record-book', siswaId],
    meta: { shows: ['achievement'] },
    queryFn: siswaId ? () => readRecordBook(siswaId) : skipToken,
  })
