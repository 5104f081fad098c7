/*
 * Sends a leave request and reports its success on screen.
 */
import { useWrite } from '@/core/cache'

import { requestLeave } from './api'

export const useRequestLeave = () =>
  useWrite(requestLeave, ['permohonan-izin'], { done: 'Pengajuan izin/sakit berhasil dikirim ke Wali Kelas!' })
