/*
 * Defines how internship data is fetched and cached: the key of each answer, the call behind it
 * and, in `meta.shows`, the other kinds of data it displays. A key starts with a kind such as
 * `penempatan-pkl`, the word that writes also pass to `useWrite`. A certificate joins two sources,
 * and `readCertificate` takes the year's settings through the cache, under the same key as the
 * screens that show them.
 */
import { queryOptions } from '@tanstack/react-query'

import { cache } from '@/core/cache'
import { orNull } from '@/core/request'
import type { PenempatanFields } from '@/internship/placements/rules'

import { hubinApi } from './api'

/**
 * Taken from the call's own parameter, so the filter follows when the call changes.
 */
type RekapFilter = NonNullable<Parameters<typeof hubinApi.getRekapPklSiswa>[0]>
type MajorAndYear = NonNullable<Parameters<typeof hubinApi.getSettingDeskripsiPklList>[0]>

type Certified = Pick<PenempatanFields, 'tahun_pelajaran_id' | 'nomor_sertifikat'> & { id: string }

/** A placement's certificate data. Number, place and hours are its year's, where it has none of its own. */
export async function readCertificate({ id, tahun_pelajaran_id, nomor_sertifikat }: Certified) {
  // Both are asked for at once. Failed settings cost only the defaults, while a failed certificate
  // read fails the whole. A year of null becomes undefined, which asks for the active year's
  // settings.
  const [answer, year] = await Promise.all([
    hubinApi.getSertifikatPklData(id),
    cache.fetchQuery(hubinQueries.settings(tahun_pelajaran_id ?? undefined)).catch(orNull),
  ])
  // The fallbacks use `||`, so an empty text or a zero gives way as well: with own hours of 0 and
  // 400 in the year's settings, the certificate says 400. The number looks in four places, the
  // year's settings last.
  const own = answer.referensi_sertifikat
  const referensi_sertifikat = {
    ...own,
    nomor_surat: own?.nomor_surat || answer.nomor_sertifikat || nomor_sertifikat || year?.nomorSurat,
    tempat_terbit: own?.tempat_terbit || year?.tempatTerbit,
    durasi_jp: own?.durasi_jp || answer.durasi_jp || year?.durasiJp,
  }
  return { ...answer, referensi_sertifikat }
}

export type GradesQuery = ReturnType<typeof hubinQueries.rekap>

export const hubinQueries = {
  /** The placements with their grades. */
  rekap: (filter: RekapFilter) =>
    queryOptions({
      queryKey: ['penempatan-pkl', 'rekap', filter],
      queryFn: () => hubinApi.getRekapPklSiswa(filter),
      meta: { shows: ['mitra', 'siswa', 'hubin-settings'] },
    }),
  certificate: (placement: Certified) =>
    queryOptions({
      queryKey: ['penempatan-pkl', 'sertifikat', placement.id],
      queryFn: () => readCertificate(placement),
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
  // Within thirty seconds of an answer, opening the page again is served from the cache.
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
