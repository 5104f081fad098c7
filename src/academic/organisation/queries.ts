import { queryOptions } from '@tanstack/react-query'

import { jobdeskApi, strukturApi, type StrukturFilter } from './api'

const staleTime = 300_000
const meta = { shows: ['semester', 'jurusan', 'kelas', 'guru', 'siswa'] } as const

export const strukturQueries = {
  units: (filter: StrukturFilter = {}) =>
    queryOptions({
      queryKey: ['struktur', 'units', filter],
      meta,
      queryFn: () => strukturApi.getStrukturOrganisasi(filter),
      staleTime,
    }),
  /** As it stands in one school year. */
  tree: (tahun_pelajaran_id?: string) =>
    queryOptions({
      queryKey: ['struktur', 'tree', tahun_pelajaran_id],
      meta,
      queryFn: () => strukturApi.getStrukturOrganisasiTree({ tahun_pelajaran_id }),
      staleTime,
    }),
}

export const jobdeskQueries = {
  mine: () =>
    queryOptions({ queryKey: ['jobdesk', 'my'], meta: { shows: ['struktur'] }, queryFn: jobdeskApi.getMyJobdesk }),
  roles: (tenantId?: string) =>
    queryOptions({
      queryKey: ['jobdesk', 'roles', tenantId],
      meta: { shows: ['struktur'] },
      queryFn: () => jobdeskApi.getJobdeskRoles(tenantId),
    }),
  positions: (tenantId?: string) =>
    queryOptions({
      queryKey: ['jobdesk', 'positions', tenantId],
      meta: { shows: ['struktur'] },
      queryFn: () => jobdeskApi.getJobdeskPositions(tenantId),
    }),
}
