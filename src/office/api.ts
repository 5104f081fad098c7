import { getPage } from '@/core/lists'
import { chosen, type quietly } from '@/core/records'
import { apiRequest } from '@/core/request'

import { cleanSuratKeluar, type SuratKeluar, type SuratKeluarFilter } from './rules'

const outgoing = '/correspondence/surat-keluar'

export const correspondenceApi = {
  getSuratKeluar: (filter: SuratKeluarFilter = {}, options?: typeof quietly) =>
    getPage(outgoing, { params: chosen(filter), clean: cleanSuratKeluar, ...options }),
  createSuratKeluar: (data: SuratKeluar) => apiRequest<{ id: string }>('post', outgoing, { data }),
}
