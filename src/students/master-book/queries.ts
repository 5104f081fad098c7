/*
 * Defines the cache keys and freshness of the register's reads. The keys share the 'buku-induk'
 * prefix, so one prefix can address them together.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { bukuIndukApi } from './api'
import type { BukuIndukFilter } from './rules'

const meta = { shows: ['siswa', 'kelas'] } as const

export const bukuIndukQueries = {
  page: (book: 'list' | 'klapper', filter: BukuIndukFilter) =>
    queryOptions({
      queryKey: ['buku-induk', book, filter],
      // While another page or filter loads, the previous rows stay as placeholder data. Answers
      // count as fresh for three minutes.
      queryFn: () => (book === 'list' ? bukuIndukApi.getList : bukuIndukApi.getKlapper)(filter),
      meta,
      staleTime: 180_000,
      placeholderData: keepPreviousData,
    }),
  /** Everybody whom the filter finds, for the printed index. */
  wholeKlapper: (filter: BukuIndukFilter) =>
    queryOptions({
      queryKey: ['buku-induk', 'klapper', 'whole', { ...filter, page: 1 }],
      // The key fixes page at 1 because this read ignores the page, so printing from page 3 or 5
      // shares one entry.
      queryFn: () => bukuIndukApi.getWholeKlapper(filter),
      meta,
    }),
  detail: (id: string) =>
    queryOptions({
      queryKey: ['buku-induk', 'detail', id],
      queryFn: () => bukuIndukApi.getDetail(id),
      meta,
      staleTime: 0, // whoever has just corrected a grade prints it
    }),
}
