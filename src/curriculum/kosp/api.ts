import { apiRequest, Failure } from '@/core/request'

import type { KospConfig } from './rules'

const path = '/kurikulum/kosp-config'

const listOf = <Item>(value?: Item[] | null) => (Array.isArray(value) ? value : [])

export const kospConfigApi = {
  /** A year without a saved document has no pages, whether a server says so with nothing or with "not found". */
  async getConfigByTahun(tahun_pelajaran_id: string): Promise<KospConfig> {
    const read = apiRequest<Partial<KospConfig> | null>('get', path, { params: { tahun_pelajaran_id } })
    const answer = await read.catch((error: unknown) => {
      if (error instanceof Failure && error.status === 404) return undefined
      throw error
    })
    const data = answer?.data
    return { ...data, tahun_pelajaran_id, pages: listOf(data?.pages), tim_penyusun: listOf(data?.tim_penyusun) }
  },
  upsertConfig: (data: KospConfig) => apiRequest('put', path, { data }),
}
