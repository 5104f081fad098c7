import { chosen } from '@/core/records'
import { apiRequest, withRecord } from '@/core/request'

import type { KeluarRequest, MasukRequest, MutasiKeluarPreview, MutasiMasukPreview, MutasiRegister } from './rules'

const path = '/correspondence/mutasi'
type Params = Record<string, string | undefined>

export const mutasiApi = {
  previewKeluar: (data: KeluarRequest) =>
    apiRequest<MutasiKeluarPreview | null>('post', `${path}/preview-keluar`, { repeatable: true, data }),
  issueKeluar: (data: KeluarRequest & { nomor_surat: string; dossier_terlampir: true }) =>
    apiRequest('post', `${path}/issue-keluar`, { data }),
  previewMasuk: (data: MasukRequest) =>
    apiRequest<MutasiMasukPreview | null>('post', `${path}/preview-masuk`, { repeatable: true, data }),
  /** The number is that of the preview, which draws another one each time. */
  issueMasuk: (data: MasukRequest & { nomor_surat: string }) =>
    apiRequest<{ nomor_surat?: string } | null>('post', `${path}/issue-masuk`, {
      data,
      proposed: { nomor_surat: data.nomor_surat },
    }),
  getBukuRegister: ({ tipe, ...period }: Params) =>
    apiRequest<MutasiRegister>('get', `${path}/buku-register`, { params: { ...chosen(period), tipe } }).then(
      withRecord,
    ),
  getAgenda: (params: Params) => apiRequest('get', `${path}/agenda`, { params }),
}
