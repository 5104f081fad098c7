import { getList } from '@/core/lists'
import { quietly } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { JenisKegiatan } from './rules'

export const jenisKegiatanMasterApi = {
  getAll: (params: { page?: number; limit?: number; search?: string } = { limit: 100 }) =>
    getList<JenisKegiatan>('/academic/jenis-kegiatan-master', { ...quietly, params }),
}

type Selfie = {
  sesi_id?: string
  jadwal_kegiatan_id?: string
  jenis_kegiatan: string
  /** The address of a JPEG. */
  foto_bukti: string
}

/** A teacher is present at an activity, and shows it. */
export const submitKegiatanSelfieGuru = (data: Selfie) =>
  apiRequest('post', '/attendance/unified-kegiatan/selfie-guru', { data })
