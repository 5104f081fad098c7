/*
 * Reads a teacher's own counts and the standings of all teachers, both for the month that is
 * current when the call is made.
 */
import { getList } from '@/core/lists'
import { quietly } from '@/core/records'
import { apiRequest } from '@/core/request'
import { getCurrentMonth } from '@/core/time'

import type { RekapGuruBulanan, TeacherLeaderboardEntry } from './rules'

const none: RekapGuruBulanan = { HADIR: 0, TERLAMBAT: 0, IZIN: 0, SAKIT: 0, JAM_MASUK: null }

export const getMyRekapGuruBulanan = async (): Promise<RekapGuruBulanan> => {
  const params = { bulan: getCurrentMonth() }
  const { data } = await apiRequest<{ statistik?: Partial<RekapGuruBulanan> } | null>(
    'get',
    '/attendance/rekap/guru/me/bulanan',
    { ...quietly, params },
  )
  // Fields missing from the answer keep their defaults: `{ HADIR: 3 }` leaves the other counts 0
  // and JAM_MASUK null.
  return { ...none, ...data?.statistik }
}

/** All teachers by their points of this month, the best first. */
export const getTeacherLeaderboard = () =>
  getList<TeacherLeaderboardEntry>('/attendance/leaderboard/guru', { ...quietly, params: { bulan: getCurrentMonth() } })
