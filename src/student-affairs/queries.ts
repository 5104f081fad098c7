/*
 * Describes how violations, achievements and their types are fetched and cached, so that screens
 * share entries by using the same keys. Each key starts with the kind of data, followed by the
 * sort of view and the filter, and different filters therefore keep separate results. The lists
 * come either one page at a time or gathered from all pages. The types change less often and stay
 * fresh for five minutes.
 */
import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'

import type { Kind } from '@/core/cache'
import { allPages } from '@/core/lists'
import { optionsOf, type ListFilter } from '@/core/records'
import type { List } from '@/core/request'
import { useRoleFlags } from '@/core/rights'

import { kesiswaanApi } from './api'
import { recordRightsOf } from './readers'
import type { AchievementFilter, ViolationFilter } from './rules'

const FIVE_MINUTES = 300_000

/** One page of a list about students, or all of it. Both are what `useSortedPages` asks for. */
export function listQueries<Row extends object, Filter extends ListFilter>(
  key: readonly [Kind, ...string[]],
  read: (filter?: Filter) => Promise<List<Row>>,
  shows: Kind[] = [],
) {
  const meta = { shows: ['siswa', ...shows] as Kind[] }
  return {
    list: (filter: Filter) =>
      queryOptions({
        queryKey: [...key, 'list', filter],
        // The former page stays visible while the next one loads, through `placeholderData` below,
        // so the table does not empty between pages.
        queryFn: () => read(filter),
        meta,
        placeholderData: keepPreviousData,
      }),
    // The key says "whole" instead of "list" because the result has another shape: all rows
    // together rather than one page. Under a shared key one would be read as the other.
    whole: (filter: Omit<Filter, 'page'>) =>
      queryOptions({
        queryKey: [...key, 'whole', filter],
        // The paging is spread last, so it decides the page even if the filter carries one.
        queryFn: () => allPages((paging) => read({ ...(filter as Filter), ...paging }), filter.limit),
        meta,
      }),
  }
}

export const kesiswaanQueries = {
  pelanggaran: listQueries(['violation'], kesiswaanApi.getPelanggaran),
  /** All of one day, for today's list and the counter beside it. */
  violationsOf: (day: string, filter: ViolationFilter = {}) =>
    queryOptions({
      queryKey: ['violation', 'day', day, filter],
      queryFn: async () => {
        // The day replaces any start and end date in the filter.
        const wanted = { ...filter, startDate: day, endDate: day }
        const rows = await allPages((paging) => kesiswaanApi.getPelanggaran({ ...wanted, ...paging }))
        // Rows are checked once more against the day, and one whose date is not exactly that text
        // drops out, even if the server returned it.
        return rows.filter(({ tanggal }) => tanggal === day)
      },
      meta: { shows: ['siswa'] },
      placeholderData: keepPreviousData,
    }),
  analytics: (filter: ViolationFilter = {}) =>
    queryOptions({
      queryKey: ['violation', 'analytics', filter],
      queryFn: () => kesiswaanApi.getPelanggaranAnalytics(filter),
    }),
  prestasi: listQueries(['achievement'], kesiswaanApi.getPrestasiSiswa, ['jenis-prestasi']),
  leaderboard: (filter: AchievementFilter = {}) =>
    queryOptions({
      queryKey: ['achievement', 'leaderboard', filter],
      queryFn: () => kesiswaanApi.getPrestasiLeaderboard(filter),
    }),
  jenisPelanggaran: () =>
    queryOptions({
      queryKey: ['jenis-pelanggaran'],
      queryFn: kesiswaanApi.getJenisPelanggaran,
      staleTime: FIVE_MINUTES,
    }),
  jenisPrestasi: () =>
    queryOptions({ queryKey: ['jenis-prestasi'], queryFn: kesiswaanApi.getJenisPrestasi, staleTime: FIVE_MINUTES }),
}

/** A violation keeps the name and the points of its type, so the name is the usual value. */
export function useJenisPelanggaranOptions({ kategori = '', valueMode = 'name' as 'name' | 'id' } = {}) {
  return optionsOf(
    useQuery({
      ...kesiswaanQueries.jenisPelanggaran(),
      // The category is applied to the cached list and is not part of the key, so all categories
      // share one request. Without a category the full list is used.
      select: (all) => {
        const rawList = kategori ? all.filter((type) => type.kategori === kategori) : all
        // A type "Terlambat" with 5 points reads "Terlambat - [5 Poin]". Its value is the name, or
        // the id in id mode.
        const options = rawList.map((raw) => ({
          value: valueMode === 'id' ? raw.id : raw.nama_pelanggaran,
          label: `${raw.nama_pelanggaran} - [${raw.poin} Poin]`,
          raw,
        }))
        return { options, rawList }
      },
    }),
  )
}

export const useRecordRights = () => recordRightsOf(useRoleFlags())
