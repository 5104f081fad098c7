/*
 * Reads the activity types and passes on the unified activity calls.
 */
import { getList } from '@/core/lists'
import { quietly } from '@/core/records'

import type { JenisKegiatan } from './rules'

/**
 * Given params replace the default as a whole, so a search alone is sent without the limit of 100.
 */
export const jenisKegiatanMasterApi = {
  getAll: (params: { page?: number; limit?: number; search?: string } = { limit: 100 }) =>
    getList<JenisKegiatan>('/academic/jenis-kegiatan-master', { ...quietly, params }),
}

export * from './unifiedKegiatanApi'
