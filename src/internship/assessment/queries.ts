/*
 * Defines the cached reads of the internship pages: partners, placement recaps, certificates,
 * settings, descriptions and dashboard figures. Each entry returns a queryOptions object, so that
 * key, fetcher and cache rules travel together to whichever hook uses them. The first part of a
 * key names a kind of data, and meta.shows names further kinds that the answer also draws on, in
 * the same words as those first parts. The two hooks at partner level reuse these entries and
 * shape the rows into select options without altering what is cached.
 */
import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'

import { allPages } from '@/core/lists'
import { optionsOf, toOptions } from '@/core/records'

import { hubinApi } from './api'
import { computeMouStats, mitraLabel, withPlaces } from './rules'

/**
 * Partner rows carry a count of their interns, so the partner lists also depend on placements.
 */
const countsInterns = { shows: ['penempatan-pkl'] } as const

export const mitraQueries = {
  /** The first that are found: the others are reached by searching. */
  found: (search = '') =>
    queryOptions({
      queryKey: ['mitra', 'found', search],
      // The search text is part of the key, so each term has its own entry, fresh for ten minutes.
      // While a new term loads, the rows of the previous one stay in view instead of an empty
      // list.
      queryFn: async () => (await hubinApi.getMitra({ limit: 200, search })).rows,
      meta: countsInterns,
      placeholderData: keepPreviousData,
      staleTime: 600_000,
    }),
  whole: () =>
    queryOptions({
      queryKey: ['mitra', 'whole'],
      queryFn: () => allPages((page) => hubinApi.getMitra({ limit: 200, page })),
      meta: countsInterns,
    }),
  /** The same with its counts, for the register, where it is searched, filtered and sorted. */
  register: () =>
    queryOptions({
      queryKey: ['mitra', 'register'],
      // The first page is fetched apart because computeMouStats needs its stats and total besides
      // the rows. The callback hands that same answer back when allPages asks for page 1, so only
      // later pages cause further requests.
      queryFn: async () => {
        const first = await hubinApi.getMitra({ limit: 200, page: 1 })
        const rows = await allPages(async (page) => (page > 1 ? hubinApi.getMitra({ limit: 200, page }) : first))
        return { rows, stats: computeMouStats(first.stats, first.total, rows) }
      },
      meta: countsInterns,
    }),
  agreements: (mitraId: string) =>
    queryOptions({ queryKey: ['mitra', 'agreements', mitraId], queryFn: () => hubinApi.getMoUHistory(mitraId) }),
}

export const useDudiOptions = ({ search = '', enabled = true } = {}) =>
  optionsOf(
    useQuery({
      ...mitraQueries.found(search),
      enabled,
      // Runs on the cached rows, so other readers of the same key still get whole partners.
      select: (partners) => toOptions(partners.map(withPlaces), mitraLabel),
    }),
  )

/** Every partner by its name alone, where its places for interns do not matter. */
export const usePartnerNames = () =>
  optionsOf(useQuery({ ...mitraQueries.whole(), select: (partners) => toOptions(partners, ({ nama }) => nama) }))

/**
 * Both filter types are taken from the API methods, so a changed parameter there shows up here as
 * a type error.
 */
type RekapFilter = Parameters<typeof hubinApi.getRekapPklSiswa>[0]
type MajorAndYear = Parameters<typeof hubinApi.getSettingDeskripsiPklList>[0]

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
      // Leaving out the year makes an entry of its own, separate from that of the same year asked
      // for by id.
      queryFn: () => hubinApi.getSettings({ tahun_pelajaran_id }),
    }),
  // The method is handed over without its object, so it has to work without relying on this.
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
