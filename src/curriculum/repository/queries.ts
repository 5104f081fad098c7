import { queryOptions } from '@tanstack/react-query'

import type { LibraryTemplate } from '@/curriculum/documents/rules'
import { kurikulumApi } from '@/curriculum/management/api'

export const libraryQuery = () =>
  queryOptions({
    queryKey: ['perangkat-library'],
    queryFn: () => kurikulumApi.getLibraryTemplates<LibraryTemplate>(),
    staleTime: 300_000,
  })
