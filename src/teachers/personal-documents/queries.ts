/*
 * Builds the query options for one owner's papers and for the paged archive. Both keys begin with
 * the family name that the writes also report as changed.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { memberDocsApi } from './api'
import { isOwnerId, type ArchiveFilter, type DocumentOwner, type OwnerKind } from './rules'

/** All documents of students, or all of staff. */
const docsFamily = (kind: OwnerKind) => (kind === 'SISWA' ? 'siswa-docs' : 'guru-docs')

export const memberDocsQuery = (owner: DocumentOwner) =>
  queryOptions({
    queryKey: [docsFamily(owner.kind), owner.id],
    queryFn: () => memberDocsApi.list(owner),
    enabled: isOwnerId(owner.id),
  })

/**
 * The whole filter is part of the key, so pages and searches are cached apart; the previous rows
 * stay visible while new ones load.
 */
export const archiveQuery = (filter: ArchiveFilter) =>
  queryOptions({
    queryKey: [docsFamily(filter.kind), 'archive', filter],
    queryFn: () => memberDocsApi.archive(filter),
    placeholderData: keepPreviousData,
  })
