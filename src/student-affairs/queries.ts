import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'

import type { Kind } from '@/core/cache'
import { allPages } from '@/core/lists'
import { optionsOf, type ListFilter } from '@/core/records'
import type { List } from '@/core/request'
import { useRoleFlags } from '@/core/rights'
import { getTenantToday } from '@/core/time'

import { kesiswaanApi } from './api'
import { recordRightsOf } from './readers'
import { type AchievementFilter, type ViolationFilter } from './rules'

const FIVE_MINUTES = 300_000

/** One page of a list about students, or all of it. Both are what `useSortedPages` asks for. */
export function listQueries<Row, Filter extends ListFilter>(
  key: readonly [Kind, ...string[]],
  read: (filter?: Filter) => Promise<List<Row>>,
  shows: Kind[] = [],
) {
  const meta = { shows: ['siswa', ...shows] as Kind[] }
  return {
    list: (filter: Filter) =>
      queryOptions({
        queryKey: [...key, 'list', filter],
        queryFn: () => read(filter),
        meta,
        placeholderData: keepPreviousData,
      }),
    whole: (filter: Omit<Filter, 'page'>) =>
      queryOptions({
        queryKey: [...key, 'whole', filter],
        queryFn: () => allPages((page) => read({ limit: 200, ...filter, page } as Filter)),
        meta,
      }),
  }
}

/** What the list and the counter beside it ask for. */
export const todaysViolations = () => ({ startDate: getTenantToday(), endDate: getTenantToday() })

/** Not every server narrows its list to days. The latest come first, so today's are on its first page. */
async function getViolationsOf(filter: ViolationFilter = {}) {
  const { startDate = '', endDate = '9' } = filter
  const list = await kesiswaanApi.getPelanggaran(filter)
  const rows = list.rows.filter(({ tanggal }) => startDate <= tanggal && tanggal <= endDate)
  return rows.length === list.rows.length ? list : { rows, page: 1, pages: 1, total: rows.length }
}

export const kesiswaanQueries = {
  pelanggaran: listQueries(['violation'], getViolationsOf),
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
