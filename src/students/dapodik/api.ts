/*
 * Wraps the server's Dapodik endpoints in typed functions for configuration, staging, comparison
 * and sync. The comparison is the one answer that is reshaped: its rows pass through
 * `withBothValues`, so callers find both sides' values in each difference.
 */
import { apiRequest } from '@/core/request'

import {
  COMPARE_FLAGS,
  compareFlags,
  type Comparison,
  type DapodikCompareOptions,
  type DapodikConfig,
  type DapodikImportRecord,
  type DapodikSettings,
  type DapodikUpdateRecord,
  type ImportPeriod,
  type SourceMode,
  type StagingMeta,
  withBothValues,
} from './rules'

/**
 * Shared by the comparison and the sync, which set their own time limit.
 */
const patiently = { timeout: 300_000 }

export const getDapodikServerInfo = async () =>
  (await apiRequest<{ hostname?: string; ip_address?: string } | null>('get', '/dapodik/server-info')).data
/**
 * A null answer becomes an empty object, so callers can read fields without a check.
 */
export const getDapodikConfig = async () =>
  (await apiRequest<DapodikConfig | null>('get', '/dapodik/config')).data ?? {}
export const saveDapodikConfig = (data: DapodikSettings) =>
  apiRequest('post', '/dapodik/config', { repeatable: true, data })
export const testDapodikConnection = (data: DapodikSettings) =>
  apiRequest('post', '/dapodik/test-connection', { repeatable: true, data })

export const getDapodikStagingMeta = async () =>
  (await apiRequest<StagingMeta | null>('get', '/dapodik/staging/meta')).data
export const purgeDapodikStaging = () => apiRequest('post', '/dapodik/staging/purge', { repeatable: true })

export async function compareDapodikStudents(
  options: DapodikCompareOptions,
  forceRefresh = false,
  mode?: SourceMode,
): Promise<Comparison> {
  // Options left undefined are not sent, but false is. `compareFlags` gives the server's name for
  // each option.
  const flags = COMPARE_FLAGS.filter((flag) => options[flag] !== undefined).map((flag) => [
    compareFlags[flag][0],
    options[flag],
  ])
  // Refresh and mode are added when set; otherwise the server decides.
  const params = {
    ...Object.fromEntries(flags),
    ...(forceRefresh && { force_refresh: true }),
    ...(mode && { source_mode: mode }),
  }
  const { data } = await apiRequest<Comparison>('get', '/dapodik/compare-students', { ...patiently, params })
  return { ...data, rows: data.rows.map(withBothValues) }
}

/** The comparison with the snapshot that was last taken. Nothing is fetched from Dapodik for it. */
export const getStagedComparisonRows = async () => (await compareDapodikStudents({}, false, 'STAGING')).rows

/**
 * The action settles the shape of the records: updates also name their columns, and imports may
 * carry the school year and semester.
 */
type Sync =
  | { action: 'UPDATE_SELECTED'; fields_to_update: string[]; students: DapodikUpdateRecord[] }
  | ({ action: 'IMPORT_SELECTED'; students: DapodikImportRecord[] } & ImportPeriod)

export const syncDapodikStudents = (data: Sync) =>
  apiRequest<{ errors?: string[] } | null>('post', '/dapodik/sync-students', { repeatable: true, ...patiently, data })
