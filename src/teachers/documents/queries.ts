import { queryOptions } from '@tanstack/react-query'

import { memberDocsApi } from './api'
import { isOwnerId, type DocumentOwner } from './rules'

/** `['guru-docs', id]` */
export const memberDocsKey = ({ kind, id }: DocumentOwner) => [kind === 'SISWA' ? 'siswa-docs' : 'guru-docs', id]

export const memberDocsQuery = (owner: DocumentOwner) =>
  queryOptions({
    queryKey: memberDocsKey(owner),
    queryFn: () => memberDocsApi.list(owner),
    enabled: isOwnerId(owner.id),
  })
