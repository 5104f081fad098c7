/*
 * Describes how regions are read and cached: single records, the trail of a region, and the name
 * pickers of the four levels. The pickers share one hook and put the names above them in the query
 * key, so another province brings another list of regencies.
 */
import { queryOptions, skipToken, useQuery } from '@tanstack/react-query'

import type { ReferenceOption } from '@/academic/reference/rules'
import { recordQueries } from '@/core/records'

import { wilayahApi } from './api'

export const wilayahQueries = {
  ...recordQueries('wilayah', wilayahApi),
  trail: (kode?: string | null) =>
    queryOptions({
      queryKey: ['wilayah', 'trail', kode],
      queryFn: kode ? () => wilayahApi.getTrail(kode) : skipToken,
      staleTime: Infinity,
    }),
}

/**
 * One shared array, so that `options` keeps its identity between renders while there is no data.
 */
const none: ReferenceOption[] = []

/** One level at a time: all villages of the country are too many. Each level waits for the one above. */
function useRegions(level: string, above: string[], read: () => Promise<ReferenceOption[]>) {
  // Provinces pass no names: `above[0]` is then undefined, not '', and the query runs.
  const { data, isLoading, isError, refetch } = useQuery({
    queryKey: ['wilayah', level, ...above],
    queryFn: read,
    enabled: above[0] !== '',
    staleTime: Infinity,
  })
  return { options: data ?? none, isLoading, isError, refetch }
}

const trim = (name?: string | null) => name?.trim() ?? ''

export const useProvinsiOptions = () => useRegions('provinsi', [], wilayahApi.getProvinsiList)

export function useKabupatenOptions(provinsi?: string | null) {
  const above = trim(provinsi)
  return useRegions('kabupaten', [above], () => wilayahApi.getKabupatenList(above))
}

export function useKecamatanOptions(kabupaten?: string | null) {
  const above = trim(kabupaten)
  return useRegions('kecamatan', [above], () => wilayahApi.getKecamatanList(above))
}

/**
 * Only an empty district holds this back; the regency is passed along as typed.
 */
export function useKelurahanOptions(kecamatan?: string | null, kabupaten?: string | null) {
  const [district, regency] = [trim(kecamatan), trim(kabupaten)]
  return useRegions('kelurahan', [district, regency], () => wilayahApi.getKelurahanList(district, regency))
}
