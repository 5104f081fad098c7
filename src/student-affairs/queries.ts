import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'

import { cache, type Kind } from '@/core/cache'
import { allPages } from '@/core/lists'
import { narrowed, readAll, readPage } from '@/core/narrowing'
import { optionsOf, type ListFilter } from '@/core/records'
import type { List } from '@/core/request'
import { useRoleFlags } from '@/core/rights'

import { kesiswaanApi } from './api'
import { aboutStudents } from './narrowing'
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
  const whole = (filter: Omit<Filter, 'page'>) =>
    queryOptions({
      queryKey: [...key, 'whole', filter],
      queryFn: () => readAll(read, filter as Filter, aboutStudents),
      meta,
    })
  return {
    list: (filter: Filter) =>
      queryOptions({
        queryKey: [...key, 'list', filter],
        // Where all must be read for one page, the others are cut from the same.
        queryFn: () => readPage(read, filter, aboutStudents, (choices) => cache.fetchQuery(whole(choices))),
        meta,
        placeholderData: keepPreviousData,
      }),
    whole,
  }
}

/** Not every server narrows its list to days. Where the latest come first, today's end with an earlier one. */
async function getViolationsOf(day: string, filter: ViolationFilter) {
  const wanted = { ...filter, startDate: day, endDate: day }
  const limit = 200
  const first = await kesiswaanApi.getPelanggaran({ ...wanted, page: 1, limit })
  const [newest = '', oldest = ''] = [first.rows[0]?.tanggal, first.rows.at(-1)?.tanggal]
  const hasAll = oldest < day && oldest < newest
  const read = async (paging: { page: number; limit: number }) =>
    paging.page === 1 && paging.limit === limit ? first : kesiswaanApi.getPelanggaran({ ...wanted, ...paging })
  const rows = hasAll ? first.rows : await allPages(read, limit)
  const found = rows.filter(({ tanggal }) => tanggal === day)
  return narrowed(found, first.total, kesiswaanApi.getPelanggaran, wanted, aboutStudents)
}

export const kesiswaanQueries = {
  pelanggaran: listQueries(['violation'], kesiswaanApi.getPelanggaran),
  /** All of one day, for today's list and the counter beside it. */
  violationsOf: (day: string, filter: ViolationFilter = {}) =>
    queryOptions({
      queryKey: ['violation', 'day', day, filter],
      queryFn: () => getViolationsOf(day, filter),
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
      select: (all) => {
        const rawList = kategori ? all.filter((type) => type.kategori === kategori) : all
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
