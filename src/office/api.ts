import { apiRequest } from '@/core/request'

import type { SuratKeluar } from './rules'

export const correspondenceApi = {
  createSuratKeluar: (data: SuratKeluar) =>
    apiRequest<{ id: string }>('post', '/correspondence/surat-keluar', { data }),
}
