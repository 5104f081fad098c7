/*
 * Reads and writes activity types at a single address, with one more path segment for a single
 * type. Lists are put in order here, so callers can show them as they come.
 */
import { getList } from '@/core/lists'
import { getRecord, type Payload, quietly } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { JenisKegiatan } from './rules'

const types = '/academic/jenis-kegiatan-master'
/**
 * Encoding keeps an id with a slash inside one path segment.
 */
const type = (id: string) => `${types}/${encodeURIComponent(id)}`

/**
 * A type without an order goes last, while 0 is kept as an order: 2, null, 0 becomes 0, 2, null.
 */
const placeOf = ({ urutan }: JenisKegiatan) => urutan ?? Number.MAX_SAFE_INTEGER

export const jenisKegiatanMasterApi = {
  /** As they are offered: the list itself is not sorted. */
  getAll: async (params: { page?: number; limit?: number; search?: string } = { limit: 100 }) =>
    (await getList<JenisKegiatan>(types, { ...quietly, params })).toSorted((a, b) => placeOf(a) - placeOf(b)),
  getById: (id: string) => getRecord<JenisKegiatan>(type(id)),
  create: (data: Payload<JenisKegiatan>) => apiRequest('post', types, { data }),
  update: (id: string, data: Payload<JenisKegiatan>) => apiRequest('put', type(id), { data }),
  delete: (id: string) => apiRequest('delete', type(id)),
}
