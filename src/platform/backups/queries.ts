/*
 * Describes how the list of backups and the two replication reads are fetched and cached. Both
 * replication reads have `staleTime: 0`, so they count as stale at once.
 */
import { queryOptions } from '@tanstack/react-query'

import { superadminBackupsApi as api } from './api'
import { tierConfigOf } from './rules'

export const backupQueries = {
  list: () => queryOptions({ queryKey: ['backups'], queryFn: api.list, staleTime: 300_000 }),
  replicationStatus: () =>
    queryOptions({
      queryKey: ['backup-replication', 'status'],
      // A query function must not resolve to `undefined`, hence the empty object.
      queryFn: async () => (await api.getReplicationStatus()).data ?? {},
      meta: { shows: ['backups'] },
      staleTime: 0,
    }),
  replicationConfig: () =>
    queryOptions({
      queryKey: ['backup-replication', 'config'],
      queryFn: async () => {
        const { data } = await api.getReplicationConfig()
        return { tier2: tierConfigOf('tier2', data?.tier2), tier3: tierConfigOf('tier3', data?.tier3) }
      },
      staleTime: 0,
    }),
}
