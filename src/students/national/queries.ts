/*
 * Bundles the staged comparison's key and fetch, so that its users share one cache entry.
 */
import { queryOptions } from '@tanstack/react-query'

import { getStagedComparisonRows } from './api'

export const stagedComparisonQuery = () =>
  queryOptions({
    queryKey: ['dapodik-student-comparison', 'staged-rows'],
    queryFn: getStagedComparisonRows,
    meta: { shows: ['siswa', 'siswa-docs'] },
  })
