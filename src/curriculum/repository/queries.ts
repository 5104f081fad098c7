/*
 * Holds the options for reading the library and the document lists, both fresh for 300,000 ms,
 * which is five minutes.
 */
import { queryOptions } from '@tanstack/react-query'

import { kurikulumApi } from '@/curriculum/api'
import type { LibraryTemplate } from '@/curriculum/rules'

export const libraryQuery = () =>
  queryOptions({
    queryKey: ['perangkat-library'],
    queryFn: () => kurikulumApi.getLibraryTemplates<LibraryTemplate>(),
    staleTime: 300_000,
  })

type DocumentFilter = { guru_id?: string; tahun_pelajaran_id?: string; semester_id?: string }

/**
 * The filter is part of the key, so each teacher, year and semester has its own cached list.
 */
export const perangkatAjarQuery = (filter: DocumentFilter) =>
  queryOptions({
    queryKey: ['perangkat-ajar', 'list', filter],
    meta: { shows: ['mapel'] },
    queryFn: () => kurikulumApi.getPerangkatAjar(filter),
    staleTime: 300_000,
  })
