import { getList, getPage } from '@/core/lists'
import { chosen, fill, type Raw } from '@/core/records'

import type { Mitra, RekapPkl } from './rules'

const cleanMitra = (raw: Raw<Mitra>) =>
  fill<Mitra>(raw, { nama: '', bidang: '', kuota_pkl: 0, _count: { SiswaPkl: 0 } })

export const hubinApi = {
  /** The first that are found: the others are reached by searching. */
  getMitra: async (params: { limit?: number; search?: string }) =>
    (await getPage('/hubin/mitra', { params: chosen(params), clean: cleanMitra })).rows,
  getRekapPklSiswa: (params: { status?: string } = {}) =>
    getList<RekapPkl>('/hubin/penempatan/rekap', { params: chosen(params) }),
}
