/*
 * Wraps the decree archive's endpoints: saving, searching, reading one and deleting.
 */
import { getList } from '@/core/lists'
import { apiRequest } from '@/core/request'

import type { NewSkArsip, SkArsip } from './rules'

const path = '/kurikulum/wali-kelas/sk-arsip'
/**
 * Encoding keeps an id within one path segment: "a/b" becomes "a%2Fb".
 */
const one = (id: string) => `${path}/${encodeURIComponent(id)}`

export const skArsipApi = {
  saveArsip: (data: NewSkArsip) => apiRequest('post', path, { data }),
  getArsipList: (search = '') => getList<SkArsip>(path, { params: { search } }),
  getArsipById: async (id: string) => (await apiRequest<SkArsip | null>('get', one(id))).data,
  deleteArsip: (id: string) => apiRequest('delete', one(id)),
}
