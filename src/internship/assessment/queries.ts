import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'

import { optionsOf, toOptions } from '@/core/records'

import { hubinApi } from './api'
import { mitraLabel, withPlaces } from './rules'

const mitraQueries = {
  /** There are too many partners for one list: the server searches. */
  found: (search = '') =>
    queryOptions({
      queryKey: ['mitra', 'found', search],
      queryFn: () => hubinApi.getMitra({ limit: 200, search }),
      placeholderData: keepPreviousData,
      staleTime: 600_000,
    }),
}

export const useDudiOptions = ({ search = '', enabled = true } = {}) =>
  optionsOf(
    useQuery({
      ...mitraQueries.found(search),
      enabled,
      select: (partners) => toOptions(partners.map(withPlaces), mitraLabel),
    }),
  )
