import { apiRequest, Failure } from '@/core/request'

import type { KospConfig } from './rules'

const path = '/kurikulum/kosp-config'

export const kospConfigApi = {
  /** A year without a saved document, which may also be "not found", has no pages. */
  async getConfigByTahun(tahun_pelajaran_id: string): Promise<KospConfig> {
    const read = apiRequest<Partial<KospConfig> | null>('get', path, { params: { tahun_pelajaran_id } })
    const answer = await read.catch((error: unknown) => {
      if (error instanceof Failure && error.status === 404) return undefined
      throw error
    })
    const data = answer?.data
    return { ...data, tahun_pelajaran_id, pages: data?.pages ?? [], tim_penyusun: data?.tim_penyusun ?? [] }
  },
  upsertConfig: (data: KospConfig) => apiRequest('put', path, { data }),
}
