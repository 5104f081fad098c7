import type { AppTelemetry } from '@/core/device'
import { allPages, getList } from '@/core/lists'
import { chosen, getRecord, type Raw, recordApi } from '@/core/records'
import { apiRequest, downloadFileBlob, uploadFileWithSocket } from '@/core/request'
import { withPromoted } from '@/students/identity/api'

import {
  cleanSiswa,
  type AccountRequest,
  type HistoryEntry,
  type NisGenerationClass,
  type ParentAccess,
  type Siswa,
  type SiswaBody,
  type SiswaFilter,
  type TimelineEntry,
} from './rules'

const path = '/academic/siswa'
const one = (id: string) => `${path}/${encodeURIComponent(id)}`

/** For work on every student of a school, which takes minutes. */
const patiently = { timeout: 300_000 }

const records = recordApi<Siswa, SiswaFilter, SiswaBody>(path, { clean: cleanSiswa, wholeLimit: 1000 })
const list = withPromoted(path, records.list)

export const siswaApi = {
  ...records,
  list,
  getAll: (filter: SiswaFilter) => allPages((paging) => list({ ...filter, ...paging }), filter.limit ?? 1000),
  syncSiswaAppTelemetry: (data: AppTelemetry) => apiRequest('post', `${path}/telemetry`, { repeatable: true, data }),
}

/** Who waits for no new year yet: in summer the lists above count the promoted among the active. */
export const getUnpromoted = () => records.getAll({ status: 'AKTIF' })

/** Whom a search finds of those who may be chosen. Of a common name, all the first ones may have left long ago. */
export async function findStudents(filter: SiswaFilter & { limit: number }, mayChoose: (siswa: Siswa) => boolean) {
  const { rows } = await siswaApi.list(filter)
  const found = rows.filter(mayChoose)
  if (rows.length < filter.limit || found.length >= 5) return found
  const more = await siswaApi.list({ ...filter, limit: 100 })
  return more.rows.filter(mayChoose).slice(0, filter.limit)
}

/** The answer is the new record, in an envelope or without one. */
export async function createSiswa(data: SiswaBody) {
  type Answer = { id?: string; data?: { id?: string; status?: string } | null }
  const answer: Answer = await apiRequest('post', path, { data, bare: true })
  return { id: answer.id ?? answer.data?.id, isWaiting: answer.data?.status === 'AKTIF_PPDB' }
}

/** Everybody of a class, a major or the school, with the status as it is stored, or without one. */
export const getSiswaForExport = (filter: Pick<SiswaFilter, 'kelas_id' | 'jurusan_id'>) =>
  getList(path, {
    params: { page: 1, limit: 100_000, ...chosen(filter) },
    clean: (raw: Raw<Siswa>): Siswa => ({ ...cleanSiswa(raw), status: raw.status ?? '' }),
  })

/** The server reports how far it is on the named connection of the event channel. */
export const importSiswaFromExcel = (file: File, onProgress?: (percent: number) => void, socketId?: string) =>
  uploadFileWithSocket<object>(`${path}/import`, file, onProgress, socketId)

export const normalizeSiswaWaPhones = () =>
  apiRequest<{ total: number; updated: number; unchanged: number; invalid?: number }>(
    'post',
    `${path}/normalize-wa-phones`,
    patiently,
  )

export const deleteSiswa = siswaApi.remove
export const deleteAllSiswa = () => apiRequest('delete', `${path}/all`, patiently)

/** How many records go with a student who is deleted. */
export async function getSiswaDeletionImpact(id: string) {
  const { data } = await apiRequest<Raw<Siswa> | null>('get', `${one(id)}/deletion-impact`, { bare: true })
  return { _count: { AbsenSiswa: 0, AbsenGerbangSiswa: 0, SiswaAkademik: 0, SiswaFaceTemplate: 0, ...data?._count } }
}

export type StatusChange = {
  ids: string[]
  status: string
  /** The day from which it holds. It travels as 00:00 UTC of that day, whatever the device's zone. */
  tanggal: string
  keterangan: string
}

export const bulkUpdateSiswaStatus = ({ tanggal, ...change }: StatusChange) =>
  apiRequest('post', `${path}/bulk-status`, {
    ...patiently,
    bare: true,
    data: { ...change, tanggal: `${tanggal.slice(0, 10)}T00:00:00.000Z` },
  })

type AccountCounts = Partial<Record<'total' | 'updated' | 'created' | 'failed', number>> & { message?: string }

/** Sets many passwords, and opens an account for whoever has none. The counts stand beside the answer's `data`. */
export async function bulkGenerateSiswaAccounts(data: AccountRequest) {
  const answer: AccountCounts = await apiRequest('post', `${path}/bulk-generate-accounts`, {
    repeatable: true,
    ...patiently,
    data,
  })
  const { total = 0, updated = 0, created = 0, failed = 0, message } = answer
  return { total, updated, created, failed, message }
}

/** What the next school numbers begin with, and in which classes students wait for one. */
export const getNisGenerationPlan = () =>
  getRecord<{ prefix: string; classes: NisGenerationClass[] }>(`${path}/generate-nis`)

export type NisResult = { generated: number; skipped?: number; first?: string | null; last?: string | null }

/** Numbers the students of these classes, in this order. */
export const generateSiswaNis = (kelasIds: string[]) =>
  apiRequest<NisResult | null>('post', `${path}/generate-nis`, {
    event: true,
    ...patiently,
    data: { kelas_ids: kelasIds },
  })

/** Issues the parents' link, which the school's gateway sends where it can. */
export const sendParentPortalAccessWa = (id: string) =>
  apiRequest<Partial<ParentAccess> | null>('post', `${one(id)}/send-parent-access`, { event: true })

export const getSiswaHistory = (id: string) => getList<HistoryEntry>(`${one(id)}/history`)
export const getSiswaTimeline = (id: string) => getList<TimelineEntry>(`${one(id)}/timeline`)

function upload(address: string, fields: Record<string, string | File | undefined>) {
  const data = new FormData()
  for (const [name, value] of Object.entries(fields)) if (value) data.append(name, value)
  return apiRequest<{ id?: string } | null>('post', address, { data })
}

/** The official exit: it also closes the account and frees the card. */
export const submitSiswaKeluar = (id: string, file: File, status: string, alasan?: string) =>
  upload(`${one(id)}/keluar`, { status, alasan, file })

export const uploadSiswaAttachment = (id: string, file: File, judul: string, kategori: string) =>
  upload(`${one(id)}/attachments`, { judul, kategori, file })

const attachment = (id: string, document: string) => `${one(id)}/attachments/${encodeURIComponent(document)}`

export const deleteSiswaAttachment = (id: string, entryId: string) => apiRequest('delete', attachment(id, entryId))
export const downloadSiswaFile = (id: string, documentId: string) =>
  downloadFileBlob(`${attachment(id, documentId)}/download`)

/** All of a student's files, as a ZIP archive. */
export const downloadSiswaExitBundle = (id: string) => downloadFileBlob(`${one(id)}/exit-bundle`, patiently)
