import { chosen, type quietly, type Raw } from '@/core/records'
import { apiRequest, asList } from '@/core/request'

import { cleanSuratKeluar, type SuratKeluar, type SuratKeluarFilter, type SuratKeluarRecord } from './rules'

const outgoing = '/correspondence/surat-keluar'

export const correspondenceApi = {
  getSuratKeluar: (filter: SuratKeluarFilter = {}, options?: typeof quietly) =>
    apiRequest<Raw<SuratKeluarRecord>[]>('get', outgoing, { params: chosen(filter), ...options }).then(
      asList(cleanSuratKeluar),
    ),
  createSuratKeluar: (data: SuratKeluar) => apiRequest<{ id: string }>('post', outgoing, { data }),
}
