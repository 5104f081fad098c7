import { getList, getPage } from '@/core/lists'
import { chosen, fill, type Raw } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { Mitra, Penempatan, RekapPkl, SertifikatPklAnswer } from './rules'

const cleanMitra = (raw: Raw<Mitra>) =>
  fill<Mitra>(raw, { nama: '', bidang: '', kuota_pkl: 0, _count: { SiswaPkl: 0 } })

type PenempatanFilter = { limit?: number } & Partial<
  Record<'search' | 'kelas_id' | 'tahun_pelajaran_id' | 'pembimbing_id' | 'jurusan_id', string>
>

export const hubinApi = {
  getPenempatan: (params: PenempatanFilter = {}) =>
    getList<Penempatan>('/hubin/penempatan', { params: chosen(params) }),
  getSertifikatPklData: async (id: string) => {
    const answer = await apiRequest<SertifikatPklAnswer | undefined>(
      'get',
      `/hubin/sertifikat/${encodeURIComponent(id)}`,
      {
        bare: true,
      },
    )
    return answer.data ?? (answer as SertifikatPklAnswer)
  },
  /** The first that are found: the others are reached by searching. */
  getMitra: async (params: { limit?: number; search?: string }) =>
    (await getPage('/hubin/mitra', { params: chosen(params), clean: cleanMitra })).rows,
  getRekapPklSiswa: (params: { status?: string } = {}) =>
    getList<RekapPkl>('/hubin/penempatan/rekap', { params: chosen(params) }),
}
