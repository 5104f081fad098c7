/*
 * Reads the register, its index and single records from the server. The paged readers return their
 * limit along with the answer, so callers know the page size used.
 */
import { allPages, getPage } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest } from '@/core/request'
import { withPromoted } from '@/students/identity/api'

import type { BukuIndukFilter, BukuIndukListRow, BukuIndukRecord } from './rules'

const path = '/academic/buku-induk'

const reader = (address: string) =>
  withPromoted(address, ({ tpId, kelasId, jurusanId, ...filter }: BukuIndukFilter & { limit: number }) => {
    // Three ids get the server's parameter names; the other filters keep their own.
    const params = chosen({ tahun_pelajaran_id: tpId, kelas_id: kelasId, jurusan_id: jurusanId, ...filter })
    return getPage<BukuIndukListRow>(address, { params })
  })
const readKlapper = reader(`${path}/klapper`)
const inPages = (read: typeof readKlapper, limit: number) => async (filter: BukuIndukFilter) => ({
  ...(await read({ ...filter, limit })),
  limit,
})

export const bukuIndukApi = {
  getList: inPages(reader(path), 15),
  getKlapper: inPages(readKlapper, 20),
  // Paging is spread last, so it overrides the page on which the screen happens to stand.
  getWholeKlapper: (filter: BukuIndukFilter) => allPages((paging) => readKlapper({ ...filter, ...paging }), 1000),
  getDetail: async (id: string) =>
    (await apiRequest<BukuIndukRecord | null>('get', `${path}/${encodeURIComponent(id)}`)).data,
}
