import { chosen, extractListFromResponse } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { JadwalUjian } from './rules'

type Filter = {
  limit?: number
  pengawas_guru_id?: string
  guru_id?: string
  tahun_pelajaran_id?: string
  semester_id?: string
}

export const cbtApi = {
  getJadwalList: async (params: Filter) =>
    extractListFromResponse<JadwalUjian>(await apiRequest('get', '/cbt/jadwal', { params: chosen(params) })),
}
