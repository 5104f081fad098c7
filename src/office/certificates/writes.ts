/*
 * Issues a certificate and names both the certificates and outgoing letters as affected.
 */
import { useWrite } from '@/core/cache'

import { suratKeteranganApi } from './api'

export const useIssueCertificate = () =>
  useWrite(suratKeteranganApi.issue, ['surat-keterangan', 'surat-keluar'], {
    done: 'Surat keterangan berhasil diterbitkan',
  })
