/*
 * Defines how the meeting is read and cached, for signed-in users and by token.
 */
import { queryOptions } from '@tanstack/react-query'

import { sosialisasiApi } from './api'

export const sosialisasiQueryKeys = {
  all: ['rapat-sosialisasi'] as const,
  // Begins with the same word as `all`, so invalidating `all` reaches this query and those by
  // token.
  active: () => ['rapat-sosialisasi', 'active'] as const,
}

export const sosialisasiQueries = {
  active: () =>
    queryOptions({
      queryKey: sosialisasiQueryKeys.active(),
      queryFn: sosialisasiApi.getActiveSession,
      meta: { shows: ['guru'] },
    }),
  /** What somebody may see who has only the meeting's link. */
  byToken: (tenantId: string, token: string) =>
    queryOptions({
      queryKey: ['rapat-sosialisasi', 'public', tenantId, token],
      queryFn: () => sosialisasiApi.verifyPublicSession({ tenantId, token }),
      enabled: !!tenantId && !!token,
    }),
}
