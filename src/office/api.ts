import { chosen, type Raw } from '@/core/records'
import { apiRequest, asList } from '@/core/request'

import { cleanSuratKeluar, type SuratKeluar, type SuratKeluarFilter, type SuratKeluarRecord } from './rules'

const outgoing = '/correspondence/surat-keluar'

export const correspondenceApi = {
  getSuratKeluar: (filter: SuratKeluarFilter = {}) =>
    apiRequest<Raw<SuratKeluarRecord>[]>('get', outgoing, { params: chosen(filter) }).then(asList(cleanSuratKeluar)),
  createSuratKeluar: (data: SuratKeluar) => apiRequest<{ id: string }>('post', outgoing, { data }),
}
