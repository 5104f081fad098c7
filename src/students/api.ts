import { fill, quietly, recordApi, type Raw } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { Siswa, SiswaFilter } from './rules'

const path = '/academic/siswa'

const clean = (raw: Raw<Siswa>) =>
  fill<Siswa>(raw, {
    nama_siswa: '',
    nis: '',
    nisn: '',
    jenis_kelamin: '',
    kelas_id: null,
    status: 'AKTIF',
    no_rfid: '',
    user_id: null,
    foto: null,
    Kelas: null,
  })

export const siswaApi = {
  ...recordApi<Siswa, SiswaFilter>(path, { clean }),
  getSiswaMe: async () => clean((await apiRequest<Raw<Siswa>>('get', `${path}/me`, quietly)).data),
  updateSiswaMe: (data: object) => apiRequest('put', `${path}/me`, { data }),
  syncSiswaAppTelemetry: (data: object) => apiRequest('post', `${path}/telemetry`, { data }),
}
