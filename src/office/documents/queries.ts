/*
 * Defines the cached reads of documents, their versions and their activities; the two filtered
 * reads keep the previous rows in view while a new filter loads.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { errorText, Failure } from '@/core/request'

import { listDocumentActivities, listDocuments, listDocumentVersions } from './api'
import type { ActivityFilter, DocumentFilter } from './rules'

export const documentQueries = {
  list: (filter: DocumentFilter) =>
    queryOptions({
      queryKey: ['documents', 'list', filter],
      queryFn: () => listDocuments(filter),
      placeholderData: keepPreviousData,
    }),
  versions: (id: string) =>
    queryOptions({ queryKey: ['documents', 'versions', id], queryFn: () => listDocumentVersions(id) }),
  activities: (filter: ActivityFilter) =>
    queryOptions({
      queryKey: ['document-activities', filter],
      queryFn: () =>
        listDocumentActivities(filter).catch((error: unknown) => {
          // An error that already yields a text passes unchanged; one that yields none is
          // replaced, so that the user still reads a message.
          throw errorText(error, '') ? error : new Failure('Gagal memuat aktivitas dokumen')
        }),
      meta: { shows: ['documents'] },
      placeholderData: keepPreviousData,
    }),
}
