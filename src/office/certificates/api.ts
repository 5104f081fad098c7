import { drawn } from '@/core/attempts'
import { getPage } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { CertificateFilter, IssuedCertificate, SuratKeteranganPreviewData, SuratKeteranganRequest } from './rules'

const path = '/correspondence/surat-keterangan'

export const suratKeteranganApi = {
  preview: (data: SuratKeteranganRequest) =>
    apiRequest<SuratKeteranganPreviewData>('post', `${path}/preview`, { repeatable: true, data }),
  /** The number is that of the preview, which may have been printed already. */
  issue: ({ nomor_surat, ...data }: SuratKeteranganRequest & { nomor_surat: string }) =>
    apiRequest<IssuedCertificate>('post', `${path}/issue`, { data: { ...data, nomor_surat: drawn(nomor_surat) } }),
  getHistory: (filter: CertificateFilter) => getPage<IssuedCertificate>(`${path}/history`, { params: chosen(filter) }),
}
