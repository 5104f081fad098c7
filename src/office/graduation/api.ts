/*
 * Sends the graduation office's requests to two groups of endpoints: the collective grade list
 * with its cover letters, and clearance with the diploma handover. Reads pass their filters
 * through `chosen`, while writes and previews post their data as given. The previews and the
 * clearance update are marked `repeatable`; the two calls that issue a paper are not.
 */
import { getList } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest, withRecord } from '@/core/request'

import type {
  BastHandoverPreview,
  BastIssueRequest,
  BebasAdministrasiLetter,
  BukuEkspedisiRecord,
  ClearanceStatusRecord,
  ClearanceUpdate,
  DknArchived,
  DknFilter,
  DknMatriks,
  DknSuratPengantar,
  DknSuratPengantarRequest,
} from './rules'

const dkn = '/correspondence/dkn'
const handover = '/correspondence/clearance-bast'

export const dknApi = {
  // The answer may carry null instead of a matrix, so a reader has to handle a filter that yields
  // none.
  getMatriks: (filter: DknFilter) => apiRequest<DknMatriks | null>('get', `${dkn}/matriks`, { params: chosen(filter) }),
  previewSuratPengantar: (data: DknSuratPengantarRequest) =>
    apiRequest<DknSuratPengantar>('post', `${dkn}/preview-pengantar`, { repeatable: true, data }),
  issueSuratPengantar: (data: DknSuratPengantarRequest) =>
    apiRequest<{ nomor_surat?: string } | null>('post', `${dkn}/issue-pengantar`, { data }),
  getArsip: (filter: DknFilter) => getList<DknArchived>(`${dkn}/arsip`, { params: chosen(filter) }),
}

export const clearanceBastApi = {
  // The id is encoded so that a slash or question mark in it stays inside one path segment and
  // cannot change the address.
  getStatusClearance: (siswaId: string) =>
    apiRequest<ClearanceStatusRecord>('get', `${handover}/status-clearance/${encodeURIComponent(siswaId)}`).then(
      withRecord,
    ),
  updateClearance: (data: ClearanceUpdate) =>
    apiRequest('post', `${handover}/update-clearance`, { repeatable: true, data }),
  previewBebasAdministrasi: (data: { siswa_id: string }) =>
    apiRequest<BebasAdministrasiLetter>('post', `${handover}/preview-bebas-administrasi`, { repeatable: true, data }),
  previewBast: (data: { siswa_id: string }) =>
    apiRequest<BastHandoverPreview>('post', `${handover}/preview-bast`, { repeatable: true, data }),
  issueBast: (data: BastIssueRequest) => apiRequest('post', `${handover}/issue-bast`, { data }),
  getBukuEkspedisi: (filter: { tahun_pelajaran_id?: string }) =>
    apiRequest<BukuEkspedisiRecord>('get', `${handover}/buku-ekspedisi`, { params: chosen(filter) }).then(withRecord),
}
