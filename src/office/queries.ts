import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { correspondenceApi } from './api'
import type { SuratKeluarFilter } from './rules'

export const suratKeluarQueries = {
  list: (filter: SuratKeluarFilter) =>
    queryOptions({
      queryKey: ['surat-keluar', 'list', filter],
      queryFn: () => correspondenceApi.getSuratKeluar(filter),
      placeholderData: keepPreviousData, // the old page stays while the next one is read
    }),
}
