/*
 * Reads and writes partner companies and their agreements on the server. Partners that are read
 * pass through `cleanMitra`, which gives missing fields a default, so that screens and rules can
 * work with complete records. A page of partners carries its total and status counts beside the
 * rows, while writes send their bodies as they were given.
 */
import { extractListFromResponse, getList } from '@/core/lists'
import { chosen, fill, type ListFilter, type Raw } from '@/core/records'
import { apiRequest, uploadFileWithSocket } from '@/core/request'
import { uploadLooseFile } from '@/core/uploads'
import { HUBIN_ATTENDANCE_CONFIG } from '@/internship/attendance/rules'
import { hubin } from '@/internship/rules'

import type { Agreement, Mitra, MitraBody, MouEntry, MouStats } from './rules'

/** With days, a partner's places are counted as they are taken in that period. */
export type MitraFilter = ListFilter & { tanggal_mulai?: string; tanggal_selesai?: string }

/**
 * On the way out an empty field may be null, where `Agreement` itself holds an empty string.
 */
export type AgreementBody = { [Field in keyof Agreement]: string | null }

/**
 * Shared by partners and by the entries of their history, so that both get the same defaults.
 */
const noAgreement = { mou_nomor: '', mou_status: 'AKTIF', mou_tanggal_mulai: '', mou_tanggal_berakhir: '', mou_url: '' }

/** Also for the partner within a placement, which comes with fewer fields. */
const cleanMitra = (raw: Raw<Mitra> & { nama_mitra?: string | null }): Mitra => ({
  ...fill<Mitra>(raw, {
    ...noAgreement,
    nama: raw.nama_mitra ?? '',
    logo_url: '',
    bidang: '',
    alamat: '',
    kontak: '',
    pic_nama: '',
    pic_jabatan: '',
    pic_telepon: '',
    pic_email: '',
    pimpinan_nama: '',
    pimpinan_jabatan: '',
    deskripsi_tp: '',
    kuota_pkl: 0,
    kompetensi_keahlian: '',
    latitude: null,
    longitude: null,
    radius: 0,
    _count: { SiswaPkl: 0 },
  }),
  radius: raw.radius || HUBIN_ATTENDANCE_CONFIG.DEFAULT_RADIUS_METERS,
})

type Counts = { pagination?: { total?: number } | null; stats?: Partial<MouStats> | null }

/** One page, with how many partners there are and how their agreements stand. */
async function getMitra(params: MitraFilter = {}) {
  // A total that is missing or 0 gives way to the number of rows. With 45 partners and a limit of
  // 20, 45 / 20 is rounded up to 3 pages; without a limit all rows make one page, and an empty
  // register still counts as one.
  const answer = await apiRequest<Counts | null>('get', hubin`mitra`, { params: chosen(params) })
  const rows = extractListFromResponse<Raw<Mitra>>(answer).map(cleanMitra)
  const total = answer.data?.pagination?.total || rows.length
  const pages = Math.max(1, Math.ceil(total / (params.limit || total || 1)))
  return { rows, total, page: params.page ?? 1, pages, stats: answer.data?.stats }
}

export const partnersApi = {
  getMitra,
  getMitraList: getMitra,
  createMitra: (data: MitraBody) => apiRequest<{ id: string }>('post', hubin`mitra`, { data }),
  updateMitra: (id: string, data: MitraBody) => apiRequest<{ id: string }>('put', hubin`mitra/${id}`, { data }),
  deleteMitra: (id: string) => apiRequest('delete', hubin`mitra/${id}`),
  bulkDeleteMitra: (ids: string[]) => apiRequest('post', hubin`mitra/bulk-delete`, { data: { ids } }),
  importMitraFromExcel: (file: File, onProgress?: (percent: number) => void, socketId?: string) =>
    uploadFileWithSocket<object>(hubin`mitra/import`, file, onProgress, socketId),
  /** The stored logo's address; empty when the server names none. */
  uploadMitraLogo: uploadLooseFile,
  // The defaults matter to `mitraQueries.agreements`, which sorts the entries by calling a string
  // method on their last day.
  getMoUHistory: (mitraId: string) =>
    getList(hubin`mitra/${mitraId}/mou`, { clean: (raw: Raw<MouEntry>) => fill<MouEntry>(raw, noAgreement) }),
  createMoUHistory: (mitraId: string, data: AgreementBody) => apiRequest('post', hubin`mitra/${mitraId}/mou`, { data }),
  deleteMoUHistory: (id: string) => apiRequest('delete', hubin`mou/${id}`),
  generateMoUPdf: (data: Record<string, string | undefined>) =>
    apiRequest<{ id?: string; title?: string } | null>('post', '/documents/mou', { data }),
}
