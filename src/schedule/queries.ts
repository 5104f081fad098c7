import { queryOptions } from '@tanstack/react-query'

import { jadwalApi, type JadwalFilter } from './api'

export const jadwalQueries = {
  list: (filter: JadwalFilter = {}) =>
    queryOptions({
      queryKey: ['jadwal-kbm', filter],
      meta: { shows: ['kelas', 'mapel', 'guru', 'guru-mapel'] },
      queryFn: () => jadwalApi.getJadwalKBM(filter),
    }),
  kegiatan: () =>
    queryOptions({ queryKey: ['jadwal-kegiatan'], queryFn: () => jadwalApi.getJadwalKegiatan({ aktif: true }) }),
}
