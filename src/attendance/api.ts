import { getList } from '@/core/lists'
import { chosen, getRecord, quietly } from '@/core/records'
import { apiRequest } from '@/core/request'
import { getCurrentMonth } from '@/core/time'

import { cleanDay, cleanMonth, type RawDay, type RawMonth } from './dayEntries'
import type { RekapGuruBulanan, TeacherLeaderboardEntry } from './rules'

/** The signed-in student's or teacher's day, with every tap and lesson in `rincian`. */
export const getMyAttendance = async (params: { tanggal: string }) =>
  cleanDay((await apiRequest<RawDay | null>('get', '/attendance/me', { ...quietly, params })).data, params.tanggal)

/** Their month: the count of each status, the points and the days. */
export const getMyAttendanceStats = async (params: { bulan: string }) =>
  cleanMonth(await getRecord<RawMonth>('/attendance/me/stats', { ...quietly, params }), params.bulan)

/** The same of one student. */
export async function getStudentDailyRecap(siswaId: string, tanggal: string, tahunPelajaranId?: string) {
  const params = chosen({ tanggal, tahun_pelajaran_id: tahunPelajaranId })
  return cleanDay((await apiRequest<RawDay | null>('get', `${student(siswaId)}/harian`, { params })).data, tanggal)
}

export async function getStudentMonthlyRecap(siswaId: string, bulan: string, tahunPelajaranId?: string) {
  const params = chosen({ bulan, tahun_pelajaran_id: tahunPelajaranId })
  return cleanMonth(await getRecord<RawMonth>(`${student(siswaId)}/bulanan`, { params }), bulan)
}

const student = (id: string) => `/attendance/rekap/siswa/${encodeURIComponent(id)}`

const none: RekapGuruBulanan = { HADIR: 0, TERLAMBAT: 0, IZIN: 0, SAKIT: 0, JAM_MASUK: null }

export const getMyRekapGuruBulanan = async (): Promise<RekapGuruBulanan> => {
  const params = { bulan: getCurrentMonth() }
  const { data } = await apiRequest<{ statistik?: Partial<RekapGuruBulanan> } | null>(
    'get',
    '/attendance/rekap/guru/me/bulanan',
    { ...quietly, params },
  )
  return { ...none, ...data?.statistik }
}

/** All teachers by their points of this month, the best first. */
export const getTeacherLeaderboard = () =>
  getList<TeacherLeaderboardEntry>('/attendance/leaderboard/guru', { ...quietly, params: { bulan: getCurrentMonth() } })
