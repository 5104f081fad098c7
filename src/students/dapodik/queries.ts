/*
 * Pairs each cache key with the call that fills it; nothing is fetched until a caller uses the
 * options. Keys share their first part, so invalidating `dapodik-config` also reaches the server
 * query, and `dapodik-student-comparison` reaches the staged rows and each comparison.
 */
import { queryOptions } from '@tanstack/react-query'

import {
  compareDapodikStudents,
  getDapodikConfig,
  getDapodikServerInfo,
  getDapodikStagingMeta,
  getStagedComparisonRows,
} from './api'
import type { DapodikCompareOptions, SourceMode } from './rules'

export const stagedComparisonQuery = () =>
  queryOptions({
    queryKey: ['dapodik-student-comparison', 'staged-rows'],
    queryFn: getStagedComparisonRows,
    meta: { shows: ['siswa', 'siswa-docs'] },
  })

export const dapodikQueries = {
  config: () => queryOptions({ queryKey: ['dapodik-config'], queryFn: getDapodikConfig }),
  server: () => queryOptions({ queryKey: ['dapodik-config', 'server'], queryFn: getDapodikServerInfo }),
  staging: () => queryOptions({ queryKey: ['dapodik-staging-meta'], queryFn: getDapodikStagingMeta }),
  // Options and mode are part of the key, so each combination is cached by itself. The order of
  // the flags does not matter, as keys are hashed with their properties sorted.
  comparison: (options: DapodikCompareOptions, mode: SourceMode) =>
    queryOptions({
      queryKey: ['dapodik-student-comparison', options, mode],
      queryFn: () => compareDapodikStudents(options, false, mode),
      meta: { shows: ['siswa', 'siswa-docs', 'kelas'] },
    }),
}
