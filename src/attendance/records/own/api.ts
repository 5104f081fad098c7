/*
 * Reads the students' leaderboard for a scope and month, and sends a student's leave request,
 * uploading its letter first.
 */
import { getList } from '@/core/lists'
import { apiRequest, Failure, uploadFileWithSocket } from '@/core/request'

import type { LeaderboardScope, LeaveRequest, StudentLeaderboardEntry } from './rules'

export const getStudentLeaderboard = (scope: LeaderboardScope, bulan: string) =>
  getList<StudentLeaderboardEntry>('/attendance/leaderboard/siswa', { params: { scope, bulan } })

/** Lays the signed-in student's request before the homeroom teacher, with its letter where there is one. */
export async function requestLeave({ file, ...request }: LeaveRequest & { file?: File }) {
  // A new file takes precedence over a `fileSuratUrl` already in the request.
  const fileSuratUrl = file
    ? (await uploadFileWithSocket<{ url?: string } | null>('/upload', file)).data?.url
    : request.fileSuratUrl
  // Thrown before the post, so that a request never goes out without the letter chosen for it.
  if (file && !fileSuratUrl) throw new Failure('Berkas surat gagal diunggah.')
  return apiRequest('post', '/kurikulum/wali-kelas/permohonan-izin', { data: { ...request, fileSuratUrl } })
}
