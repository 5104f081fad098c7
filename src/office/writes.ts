import { useWrite } from '@/core/cache'

import { correspondenceApi } from './api'
import { suratKeluarQueries } from './queries'

export const useCreateSuratKeluar = () =>
  useWrite(correspondenceApi.createSuratKeluar, [suratKeluarQueries.all], { done: 'Surat keluar berhasil dicatat' })
