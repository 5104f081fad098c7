import type { AppTelemetry } from '@/core/device'
import { recordApi } from '@/core/records'
import { apiRequest } from '@/core/request'

import { cleanSiswa, type Siswa, type SiswaFilter } from './rules'

const path = '/academic/siswa'

export const siswaApi = {
  ...recordApi<Siswa, SiswaFilter>(path, { clean: cleanSiswa, wholeLimit: 1000 }),
  syncSiswaAppTelemetry: (data: AppTelemetry) => apiRequest('post', `${path}/telemetry`, { data }),
}
