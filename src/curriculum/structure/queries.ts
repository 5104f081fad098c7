/*
 * Defines how the structure and the national standards are fetched and cached.
 * `useStrukturKurikulumOptions` builds on the first query and turns its rows into picker options.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'

import { kurikulumApi } from '@/curriculum/api'

import { strukturOptionsOf, type StrukturFilter } from './rules'

/**
 * The filter is part of the key, so different filters are cached apart.
 */
export const strukturKurikulumQuery = (filter: StrukturFilter) =>
  queryOptions({
    queryKey: ['kurikulum-struktur', filter],
    meta: { shows: ['mapel', 'jurusan'] },
    queryFn: () => kurikulumApi.getStruktur(filter),
  })

type StrukturChoice = { tahunPelajaranId?: string; tingkat?: number; jurusanId?: string; enabled?: boolean }

/** The subjects that a grade is taught, for a picker. */
export function useStrukturKurikulumOptions({
  tahunPelajaranId,
  tingkat,
  jurusanId,
  enabled = true,
}: StrukturChoice = {}) {
  // Used twice: for the request, and again by `strukturOptionsOf` to narrow the answer.
  const filter = { tahun_pelajaran_id: tahunPelajaranId, tingkat, jurusan_id: jurusanId, limit: 500 }
  const source = strukturKurikulumQuery(filter)
  // Data counts as fresh for five minutes.
  const query = useQuery({ ...source, staleTime: 300_000, enabled })
  const { isLoading, refetch } = query
  return { ...strukturOptionsOf(query.data ?? [], filter), isLoading, refetch, query, source }
}

export const standardsQuery = (jenjang: string) =>
  queryOptions({
    queryKey: ['kurikulum-standards', jenjang],
    queryFn: () => kurikulumApi.getStandardReferences(jenjang),
    staleTime: 600_000,
  })
