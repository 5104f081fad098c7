import { getList } from '@/core/lists'
import { quietly } from '@/core/records'
import { Failure } from '@/core/request'

import type { JadwalKbm, JadwalKegiatan } from './rules'

export type JadwalFilter = {
  tahun_pelajaran_id?: string
  semester_id?: string
  kelas_id?: string
  guru_id?: string
  hari?: string
}

export const jadwalApi = {
  /** The moment in the address keeps caches on the way from answering. */
  getJadwalKBM: (filter: JadwalFilter = {}) =>
    getList<JadwalKbm>('/kurikulum/jadwal-kbm', { ...quietly, params: { ...filter, _t: Date.now() } }),
  /** Whoever may not read the student office's list may read the curriculum office's. */
  getJadwalKegiatan: (params: { aktif?: boolean } = {}) => {
    const read = (office: string) => getList<JadwalKegiatan>(`/${office}/jadwal-kegiatan`, { ...quietly, params })
    return read('kesiswaan').catch((error: unknown) => {
      if (error instanceof Failure && error.isRefusal) return read('kurikulum')
      throw error
    })
  },
}
