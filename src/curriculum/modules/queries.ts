/*
 * Holds the query options for reading modules and presets, so that keys, fetchers and freshness
 * are set in one place.
 */
import { queryOptions } from '@tanstack/react-query'

import { getBahanAjarPresets, getBahanAjarReader, type ReaderFilter } from './api'

export const moduleQueries = {
  // The filter is part of the key, so different filters are cached apart, each fresh for five
  // minutes.
  reader: (key: string, filter: ReaderFilter) =>
    queryOptions({
      queryKey: ['perangkat-ajar', 'reader', key, filter],
      queryFn: () => getBahanAjarReader(key, filter),
      staleTime: 300_000,
    }),
  /** Not kept: the studio must begin with what is stored now. */
  studio: (key: string, filter: ReaderFilter) =>
    queryOptions({
      queryKey: ['perangkat-ajar', 'studio', key],
      queryFn: () => getBahanAjarReader(key, filter),
      staleTime: 0,
      gcTime: 0,
    }),
  presets: (fase: string) =>
    queryOptions({ queryKey: ['bahan-ajar-preset', fase], queryFn: () => getBahanAjarPresets({ fase }) }),
}

/**
 * Shares its first key part with presets above, so invalidating by that part reaches both.
 */
export const bahanAjarPresetsQuery = () =>
  queryOptions({ queryKey: ['bahan-ajar-preset', 'all'], queryFn: () => getBahanAjarPresets(), staleTime: 600_000 })
