/*
 * Describes how one member's documents and the filtered archive are fetched and cached. Both keys
 * begin with the same family name, so invalidating a family refreshes both.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { memberDocsApi } from './api'
import { isOwnerId, type ArchiveFilter, type DocumentOwner, type OwnerKind } from './rules'

/** All documents of students, or all of staff. */
export const docsFamily = (kind: OwnerKind) => (kind === 'SISWA' ? 'siswa-docs' : 'guru-docs')

/** `['guru-docs', id]` */
export const memberDocsKey = ({ kind, id }: DocumentOwner) => [docsFamily(kind), id]

/**
 * Nothing is requested until the owner's id passes `isOwnerId`.
 */
export const memberDocsQuery = (owner: DocumentOwner) =>
  queryOptions({
    queryKey: memberDocsKey(owner),
    queryFn: () => memberDocsApi.list(owner),
    enabled: isOwnerId(owner.id),
  })

/**
 * Each filter has its own cache entry; the previous rows stay until the new ones arrive, even
 * across a change of kind.
 */
export const archiveQuery = (filter: ArchiveFilter) =>
  queryOptions({
    queryKey: [docsFamily(filter.kind), 'archive', filter],
    queryFn: () => memberDocsApi.archive(filter),
    placeholderData: keepPreviousData,
  })
