/*
 * Holds the requests for certificates: a preview of the letter, its issue under a number already
 * shown, and the paged history. The queries and the write of this folder call these.
 */
import { getPage } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { CertificateFilter, IssuedCertificate, SuratKeteranganPreviewData, SuratKeteranganRequest } from './rules'

const path = '/correspondence/surat-keterangan'

export const suratKeteranganApi = {
  // Sent by post, yet read through a query, so it may run again for the same request.
  preview: (data: SuratKeteranganRequest) =>
    apiRequest<SuratKeteranganPreviewData>('post', `${path}/preview`, { repeatable: true, data }),
  /** The number is that of the preview, which may have been printed already. */
  issue: (data: SuratKeteranganRequest & { nomor_surat: string }) =>
    apiRequest<{ nomor_surat?: string; surat?: SuratKeteranganPreviewData } | null>('post', `${path}/issue`, {
      data,
      proposed: { nomor_surat: data.nomor_surat },
    }),
  getHistory: (filter: CertificateFilter) => getPage<IssuedCertificate>(`${path}/history`, { params: chosen(filter) }),
}
