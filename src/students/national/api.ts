import { getList } from '@/core/lists'

import type { DapodikComparisonRow } from './rules'

/** The comparison with the snapshot that was last taken. Nothing is fetched from Dapodik for it. */
export const getStagedComparisonRows = () =>
  getList<DapodikComparisonRow>('/dapodik/compare-students', { params: { source_mode: 'STAGING' }, place: 'rows' })
