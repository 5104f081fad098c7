import { queryOptions } from '@tanstack/react-query'

import { jadwalApi, type JadwalFilter } from './api'

export const jadwalQueries = {
  all: ['jadwal-kbm'],
  list: (filter: JadwalFilter = {}) =>
    queryOptions({ queryKey: ['jadwal-kbm', filter], queryFn: () => jadwalApi.getJadwalKBM(filter) }),
  kegiatan: () =>
    queryOptions({ queryKey: ['jadwal-kegiatan'], queryFn: () => jadwalApi.getJadwalKegiatan({ aktif: true }) }),
}
