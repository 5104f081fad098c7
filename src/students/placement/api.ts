/*
 * Holds the requests for reading a semester's registrations, making those that are missing, and
 * moving candidates into a class or back. The pages and queries of this folder build on them.
 */
import { getList } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest, uploadFileWithSocket } from '@/core/request'

type Period = { tahun_pelajaran_id: string; semester_id: string }
/**
 * A registration without nama_kelas still counts as one: the page tests only whether a student has
 * an entry.
 */
export type Registration = {
  siswa_id: string
  nama_kelas?: string | null
  status: string
}

export const getRegistrations = (params: Period) => getList<Registration>('/academic/siswa-akademik', { params })

/** Without students it registers everybody in the scope who is not registered yet. */
export const syncSiswaAkademik = (
  scope: { kelas_id?: string } | undefined,
  data: Period & { siswa_ids?: string[]; siswa_id?: string },
) =>
  apiRequest<{ created: number } | null>('post', '/academic/siswa-akademik/sync', {
    data,
    params: chosen(scope ?? {}),
    timeout: 300_000,
  })

/**
 * Placing and sending back both take a list, so one request covers several candidates.
 */
export const ppdbApi = {
  place: ({ siswaIds, kelasId }: { siswaIds: string[]; kelasId: string }) =>
    apiRequest('post', '/academic/ppdb/map', { event: true, data: { siswa_ids: siswaIds, kelas_id: kelasId } }),
  sendBack: (siswaIds: string[]) =>
    apiRequest('post', '/academic/ppdb/unmap', { event: true, data: { siswa_ids: siswaIds } }),
  importCandidates: (file: File, onProgress?: (percent: number) => void, socketId?: string) =>
    uploadFileWithSocket<object>('/academic/ppdb/import', file, onProgress, socketId),
}
