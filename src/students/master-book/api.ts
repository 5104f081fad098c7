import { allPages, getPage } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest, withRecordOrNone } from '@/core/request'

import type { BukuIndukFilter, BukuIndukListRow, BukuIndukRecord } from './rules'

const path = '/academic/buku-induk'

const reader =
  (address: string, limit: number) =>
  async ({ tpId, kelasId, jurusanId, ...filter }: BukuIndukFilter) => {
    const params = chosen({ tahun_pelajaran_id: tpId, kelas_id: kelasId, jurusan_id: jurusanId, ...filter, limit })
    return { ...(await getPage<BukuIndukListRow>(address, { params })), limit }
  }

export const bukuIndukApi = {
  getList: reader(path, 15),
  getKlapper: reader(`${path}/klapper`, 20),
  getWholeKlapper: (filter: BukuIndukFilter) =>
    allPages(({ page, limit }) => reader(`${path}/klapper`, limit)({ ...filter, page }), 1000),
  getDetail: async (id: string) =>
    (await apiRequest<BukuIndukRecord | null>('get', `${path}/${encodeURIComponent(id)}`).then(withRecordOrNone)).data,
}
