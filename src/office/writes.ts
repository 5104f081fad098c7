import { useWrite } from '@/core/cache'

import { correspondenceApi } from './api'

export const useCreateSuratKeluar = () =>
  useWrite(correspondenceApi.createSuratKeluar, ['surat-keluar'], { done: 'Surat keluar berhasil dicatat' })
