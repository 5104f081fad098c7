import { chosen, extractListFromResponse, fill, type Raw } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { Mitra, RekapPkl } from './rules'

const cleanMitra = (raw: Raw<Mitra>) =>
  fill<Mitra>(raw, { nama: '', bidang: '', kuota_pkl: 0, _count: { SiswaPkl: 0 } })

export const hubinApi = {
  getMitra: async (params: { limit?: number; search?: string }) =>
    extractListFromResponse<Raw<Mitra>>(await apiRequest('get', '/hubin/mitra', { params: chosen(params) })).map(
      cleanMitra,
    ),
  getRekapPklSiswa: async (params: { status?: string } = {}) =>
    extractListFromResponse<RekapPkl>(await apiRequest('get', '/hubin/penempatan/rekap', { params: chosen(params) })),
}
