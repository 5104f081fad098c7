import { apiRequest } from '@/core/request'

import type { KospConfig } from './rules'

const path = '/kurikulum/kosp-config'

const listOf = <Item>(value?: Item[] | null) => (Array.isArray(value) ? value : [])

export const kospConfigApi = {
  /** A year without a saved document has no pages. */
  async getConfigByTahun(tahun_pelajaran_id: string): Promise<KospConfig> {
    const { data } = await apiRequest<Partial<KospConfig> | null>('get', path, { params: { tahun_pelajaran_id } })
    return { ...data, tahun_pelajaran_id, pages: listOf(data?.pages), tim_penyusun: listOf(data?.tim_penyusun) }
  },
  upsertConfig: (data: KospConfig) => apiRequest('put', path, { data }),
}
