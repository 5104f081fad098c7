/*
 * Describes the cached reads of teaching documents and of ready-made modules.
 */
import { queryOptions } from '@tanstack/react-query'

import { kurikulumApi } from '@/curriculum/management/api'

import { getBahanAjarPresets } from './api'

/**
 * The filter is part of the key, so each filter is cached apart, and stays fresh for five minutes.
 */
export const perangkatAjarQuery = (filter: Parameters<typeof kurikulumApi.getPerangkatAjar>[0]) =>
  queryOptions({
    queryKey: ['perangkat-ajar', 'list', filter],
    meta: { shows: ['mapel'] },
    queryFn: () => kurikulumApi.getPerangkatAjar(filter),
    staleTime: 300_000,
  })

export const bahanAjarPresetsQuery = () =>
  queryOptions({ queryKey: ['bahan-ajar-preset', 'all'], queryFn: () => getBahanAjarPresets(), staleTime: 600_000 })
