/*
 * Describes how activity types are read and how long they stay fresh. The three queries share the
 * first part of their key, which is also the key the writes name.
 */
import { queryOptions, skipToken, useQuery } from '@tanstack/react-query'

import { optionsOf, toOptions } from '@/core/records'

import { jenisKegiatanMasterApi } from './api'
import { isLessonType } from './rules'

export const jenisKegiatanQueries = {
  all: () =>
    queryOptions({ queryKey: ['jenis-kegiatan'], queryFn: () => jenisKegiatanMasterApi.getAll(), staleTime: 600_000 }),
  search: (search: string) =>
    queryOptions({
      queryKey: ['jenis-kegiatan', 'list', search],
      queryFn: () => jenisKegiatanMasterApi.getAll({ limit: 100, search }),
      staleTime: 300_000,
      // The rows of the previous search stay in view while the next ones load.
      placeholderData: (before) => before,
    }),
  // Without an id nothing is requested. The record leaves the cache as soon as no form uses it, so
  // the next edit starts from a new reading.
  detail: (id?: string) =>
    queryOptions({
      queryKey: ['jenis-kegiatan', 'detail', id],
      queryFn: id ? () => jenisKegiatanMasterApi.getById(id) : skipToken,
      gcTime: 0,
    }),
}

/** The school's activity types, lessons among them. */
export function useJenisKegiatanMaster() {
  const types = optionsOf(
    useQuery({ ...jenisKegiatanQueries.all(), select: (rows) => toOptions(rows, ({ nama }) => nama) }),
  )
  // Leaves out lessons, known by either their type or their name being 'KBM'.
  return { ...types, nonKbmList: types.rawList.filter((type) => !isLessonType(type)) }
}
