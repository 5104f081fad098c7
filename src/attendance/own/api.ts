import { getList } from '@/core/lists'
import { apiRequest, Failure } from '@/core/request'
import { uploadLooseFile } from '@/core/uploads'

import type { LeaderboardScope, LeaveRequest, StudentLeaderboardEntry } from './rules'

export const getStudentLeaderboard = (scope: LeaderboardScope, bulan: string) =>
  getList<StudentLeaderboardEntry>('/attendance/leaderboard/siswa', { params: { scope, bulan } })

/** Lays the signed-in student's request before the homeroom teacher, with its letter where there is one. */
export async function requestLeave({ file, ...request }: LeaveRequest & { file?: File }) {
  const fileSuratUrl = file ? await uploadLooseFile(file) : request.fileSuratUrl
  if (file && !fileSuratUrl) throw new Failure('Berkas surat gagal diunggah.')
  return apiRequest('post', '/kurikulum/wali-kelas/permohonan-izin', { data: { ...request, fileSuratUrl } })
}
