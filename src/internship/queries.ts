import { queryOptions } from '@tanstack/react-query'

import { inOnePage, narrowed, readAll } from '@/core/narrowing'
import { pageOf, type ListFilter } from '@/core/records'
import type { RekapPkl } from '@/internship/placements/rules'

import { hubinApi } from './api'

type RekapFilter = NonNullable<Parameters<typeof hubinApi.getRekapPklSiswa>[0]>
type MajorAndYear = NonNullable<Parameters<typeof hubinApi.getSettingDeskripsiPklList>[0]>

type Own = Partial<Record<'tahun_pelajaran_id' | 'jurusan_id', string | null>>

/** What names no year or major is of all. */
const isOwn = (field: keyof Own) => (wanted: string) => (row: Own) => !row[field] || row[field] === wanted
const ownOnes = { tahun_pelajaran_id: isOwn('tahun_pelajaran_id'), jurusan_id: isOwn('jurusan_id') }

const descriptions = inOnePage(hubinApi.getSettingDeskripsiPklList)

/** A major's own come before those that were written for all. */
const descriptionsOf = async (filter: MajorAndYear) =>
  (await readAll(descriptions, filter, ownOnes)).toSorted((a, b) => Number(!a.jurusan_id) - Number(!b.jurusan_id))

/** Without the interns of other years, whom a server sends along that does not know this filter. */
async function gradesOf(filter: RekapFilter = {}) {
  const rows = await hubinApi.getRekapPklSiswa(filter)
  const year = { tahun_pelajaran_id: filter.tahun_pelajaran_id }
  const ofYear = async ({ tahun_pelajaran_id }: ListFilter & typeof year) =>
    pageOf<RekapPkl>({ page: 1, limit: 1 })(await hubinApi.getRekapPklSiswa({ ...filter, tahun_pelajaran_id }))
  return narrowed(rows, rows.length, ofYear, year, ownOnes)
}

export type GradesQuery = ReturnType<typeof hubinQueries.rekap>

export const hubinQueries = {
  /** The placements with their grades. */
  rekap: (filter: RekapFilter) =>
    queryOptions({
      queryKey: ['penempatan-pkl', 'rekap', filter],
      queryFn: () => gradesOf(filter),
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
    queryOptions({ queryKey: ['deskripsi-tp', filter], queryFn: () => descriptionsOf(filter) }),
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
