/*
 * Defines the query keys and fetchers for documents, their versions and the activity log. The
 * filter or id is part of each key, so every distinct request is cached apart.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { allPages } from '@/core/lists'
import { errorText, Failure } from '@/core/request'

import { listDocumentActivities, listDocuments, listDocumentVersions } from './api'
import type { ActivityFilter, DocumentFilter } from './rules'

export const documentQueries = {
  // While a new filter or page loads, the previous rows stay as placeholder data instead of the
  // table going blank.
  list: (filter: DocumentFilter) =>
    queryOptions({
      queryKey: ['documents', 'list', filter],
      queryFn: () => listDocuments(filter),
      placeholderData: keepPreviousData,
    }),
  versions: (id: string) =>
    queryOptions({ queryKey: ['documents', 'versions', id], queryFn: () => listDocumentVersions(id) }),
}

/**
 * Keeps an error that has a text of its own and replaces one without by a fixed message, so the
 * log has something to show.
 */
const readActivities = (filter: ActivityFilter) =>
  listDocumentActivities(filter).catch((error: unknown) => {
    throw errorText(error, '') ? error : new Failure('Gagal memuat aktivitas dokumen')
  })

export const activityQueries = {
  list: (filter: ActivityFilter) =>
    queryOptions({
      queryKey: ['document-activities', 'list', filter],
      queryFn: () => readActivities(filter),
      meta: { shows: ['documents'] },
      placeholderData: keepPreviousData,
    }),
  /** A sorted log is read whole. */
  whole: (filter: Omit<ActivityFilter, 'page'>) =>
    queryOptions({
      queryKey: ['document-activities', 'whole', filter],
      // The paging values are spread last and so win over a limit already in the filter.
      queryFn: () => allPages((paging) => readActivities({ ...filter, ...paging }), 500),
      meta: { shows: ['documents'] },
    }),
}
