/*
 * Gathers the server calls for internship grades, exemption claims, objective descriptions,
 * summaries and certificates. Most build a path with `hubin` and hand back what the request
 * yields. The two filtered lists send their filters along and then apply them again to the rows
 * that arrive.
 */
import { getList } from '@/core/lists'
import { chosen, getRecord } from '@/core/records'
import { apiRequest } from '@/core/request'
import type { KaprogEntry } from '@/internship/monitoring/rules'
import type { DeskripsiTp, DeskripsiTpBody } from '@/internship/objectives/rules'
import type { RekapPkl, SertifikatPklAnswer } from '@/internship/placements/rules'
import { hubin } from '@/internship/rules'

import type { PklScoreBatch, PklScoreItem, SanggahReason } from './rules'

/** No semester: an internship may last two, and one that came from a spreadsheet names none. */
type RekapFilter = Partial<
  Record<'tahun_pelajaran_id' | 'status' | 'jurusan_id' | 'kelas_id' | 'pembimbing_id', string>
>

type MajorAndYear = { jurusan_id?: string; tahun_pelajaran_id?: string }

/**
 * Kept outside the object because two of its names share this one function, as two others share
 * the deletion.
 */
const saveDeskripsiTp = (data: DeskripsiTpBody) => apiRequest<DeskripsiTp>('post', hubin`deskripsi-tp`, { data })
const deleteDeskripsiTp = (id: string) => apiRequest('delete', hubin`deskripsi-tp/${id}`)

export const gradesApi = {
  // A bare array is wrapped as `scores` and so carries no period for the whole batch; each item
  // may still name its own.
  upsertNilaiPklBatch: (batch: PklScoreBatch | PklScoreItem[]) =>
    apiRequest('post', hubin`penempatan/nilai-batch`, {
      repeatable: true,
      data: Array.isArray(batch) ? { scores: batch } : batch,
    }),
  /** Who is `ELIGIBLE` the server judges. */
  getRekapPklSiswa: async (params: RekapFilter = {}) => {
    const rows = await getList<RekapPkl>(hubin`penempatan/rekap`, { params: chosen(params) })
    // Without a status, or with `ALL` or `ELIGIBLE`, each row passes. With `SELESAI` only such
    // rows stay, and a row without a status counts as `AKTIF`.
    return rows.filter((one) => ['ALL', 'ELIGIBLE', one.status || 'AKTIF'].includes(params.status || 'ALL'))
  },
  submitPklSanggah: (id: string, data: { alasan: SanggahReason; catatan: string }) =>
    apiRequest('post', hubin`penempatan/${id}/sanggah`, { data }),
  // The decision is `APPROVE` or `REJECT`, while a claim's status reads `APPROVED` or `REJECTED`.
  reviewPklSanggah: (id: string, data: { decision: 'APPROVE' | 'REJECT' }) =>
    apiRequest('put', hubin`penempatan/${id}/sanggah/review`, { data }),
  saveDeskripsiTp,
  upsertSettingDeskripsiPkl: saveDeskripsiTp,
  /** Fills a year's empty descriptions with those of an earlier one. */
  rolloverDeskripsiTp: (data: MajorAndYear & { dari_tahun_pelajaran_id: string }) =>
    apiRequest('post', hubin`deskripsi-tp/rollover`, { event: true, data }),
  getSettingDeskripsiPklList: async (params: MajorAndYear = {}) => {
    const written = await getList<DeskripsiTp>(hubin`deskripsi-tp`, { params: chosen(params) })
    // A filter that is absent or empty lets each row through; one that is given must match
    // exactly.
    return written.filter((one) =>
      (['jurusan_id', 'tahun_pelajaran_id'] as const).every((id) => !params[id] || params[id] === one[id]),
    )
  },
  deleteDeskripsiTp,
  deleteSettingDeskripsiPkl: deleteDeskripsiTp,
  getKaprogSummary: <Summary>(params: MajorAndYear = {}) =>
    getRecord<Summary>(hubin`kaprog/summary`, { params: chosen(params) }),
  getKaprogDirectory: () => getList<KaprogEntry>(hubin`kaprog/directory`),
  getSertifikatPklData: async (id: string) => {
    const answer = await apiRequest<SertifikatPklAnswer | undefined>('get', hubin`sertifikat/${id}`, { bare: true })
    // Takes the certificate from `data` where there is one, else the answer is itself the
    // certificate.
    return answer.data ?? (answer as SertifikatPklAnswer)
  },
}
