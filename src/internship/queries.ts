import { queryOptions } from '@tanstack/react-query'

import { hubinApi } from './api'

type RekapFilter = NonNullable<Parameters<typeof hubinApi.getRekapPklSiswa>[0]>
type MajorAndYear = NonNullable<Parameters<typeof hubinApi.getSettingDeskripsiPklList>[0]>

export type GradesQuery = ReturnType<typeof hubinQueries.rekap>

export const hubinQueries = {
  /** The placements with their grades. */
  rekap: (filter: RekapFilter) =>
    queryOptions({
      queryKey: ['penempatan-pkl', 'rekap', filter],
      queryFn: () => hubinApi.getRekapPklSiswa(filter),
      meta: { shows: ['mitra', 'siswa', 'hubin-settings', 'deskripsi-tp'] },
    }),
  certificate: (id: string) =>
    queryOptions({
      queryKey: ['penempatan-pkl', 'sertifikat', id],
      queryFn: () => hubinApi.getSertifikatPklData(id),
      meta: { shows: ['mitra', 'siswa', 'hubin-settings'] },
    }),
  /** Without a year, those of the active one. */
  settings: (tahun_pelajaran_id?: string) =>
    queryOptions({
      queryKey: ['hubin-settings', 'year', tahun_pelajaran_id],
      queryFn: () => hubinApi.getSettings({ tahun_pelajaran_id }),
    }),
  settingsOfAllYears: () =>
    queryOptions({ queryKey: ['hubin-settings', 'summary'], queryFn: hubinApi.getSettingsSummary }),
  descriptions: (filter: MajorAndYear) =>
    queryOptions({ queryKey: ['deskripsi-tp', filter], queryFn: () => hubinApi.getSettingDeskripsiPklList(filter) }),
  headsOfProgramme: () =>
    queryOptions({ queryKey: ['guru', 'kaprog-directory'], queryFn: hubinApi.getKaprogDirectory }),
  stats: () =>
    queryOptions({
      queryKey: ['hubin-stats', 'figures'],
      queryFn: hubinApi.getStats,
      meta: { shows: ['mitra', 'penempatan-pkl'] },
      staleTime: 30_000,
    }),
  activities: () =>
    queryOptions({
      queryKey: ['hubin-stats', 'activities'],
      queryFn: hubinApi.getRecentActivity,
      meta: { shows: ['mitra', 'penempatan-pkl', 'hubin-settings', 'deskripsi-tp'] },
      staleTime: 30_000,
    }),
}
