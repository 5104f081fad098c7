/*
 * Reads one school year's KOSP configuration under its own key, stale as soon as it arrives.
 */
import { queryOptions } from '@tanstack/react-query'

import { kospConfigApi } from './api'

export const kospQuery = (tahunPelajaranId: string) =>
  queryOptions({
    queryKey: ['kosp', tahunPelajaranId],
    queryFn: () => kospConfigApi.getConfigByTahun(tahunPelajaranId),
    staleTime: 0,
  })
