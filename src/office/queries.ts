/*
 * Builds the query options for reading letters, keeping each key beside its fetcher. Keys go from
 * the kind of letter to the way of reading to the argument, so invalidating ['surat-keluar']
 * reaches its lists, details and public copies together.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { correspondenceApi, getPublicSuratKeluar } from './api'
import type { SuratKeluarFilter, SuratMasukFilter } from './rules'

export const suratMasukQueries = {
  one: (id: string) =>
    queryOptions({ queryKey: ['surat-masuk', 'one', id], queryFn: () => correspondenceApi.getSuratMasukById(id) }),
  // The filter is part of the key, so each differing filter has its own cache entry; the former
  // rows stay visible as a placeholder meanwhile.
  list: (filter: SuratMasukFilter) =>
    queryOptions({
      queryKey: ['surat-masuk', 'list', filter],
      queryFn: () => correspondenceApi.getSuratMasuk(filter),
      placeholderData: keepPreviousData,
    }),
}

export const suratKeluarQueries = {
  list: (filter: SuratKeluarFilter) =>
    queryOptions({
      queryKey: ['surat-keluar', 'list', filter],
      queryFn: () => correspondenceApi.getSuratKeluar(filter),
      placeholderData: keepPreviousData, // the old page stays while the next one is read
    }),
  detail: (id: string) =>
    queryOptions({
      queryKey: ['surat-keluar', 'detail', id],
      queryFn: () => correspondenceApi.getSuratKeluarById(id),
      staleTime: 0, // nobody signs an old copy
    }),
  byToken: (token: string) =>
    queryOptions({ queryKey: ['surat-keluar', 'public', token], queryFn: () => getPublicSuratKeluar(token) }),
}
