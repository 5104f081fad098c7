/*
 * Gathers the requests for backups, bundles, background jobs and replication in one object for the
 * dialogs and hooks. Small helpers build the paths, the export body and the upload form, so the
 * direct calls and the background jobs send the same data. Bundles come back as blobs and are
 * checked for web pages, while other calls return the server's answer. A background job is started
 * first, then polled by its id, and an export's result is downloaded after that.
 */
import { apiClient } from '@/core/client'
import { getList } from '@/core/lists'
import { getRecord } from '@/core/records'
import { apiRequest, type Envelope, Failure } from '@/core/request'

import type {
  BackupJob,
  BackupRecord,
  BundleManifest,
  ExportOptions,
  ImportResult,
  ReplicationConfig,
  ReplicationStatus,
  ReplicationTierConfig,
  RestoreTarget,
  Tier,
} from './rules'

const path = '/admin/backups'
/**
 * Encoding keeps an id within one path segment: "a/b" becomes "a%2Fb".
 */
const one = (id: string) => `${path}/${encodeURIComponent(id)}`
const job = (id: string) => `/academic/backup/jobs/${encodeURIComponent(id)}`

/** For whatever carries a whole bundle. */
const timeout = 600_000
/**
 * Thirty minutes in milliseconds. The text of the final failure in pollJobUntilDone names this
 * limit, so the two must change together.
 */
const LONGEST_JOB = 1_800_000
const PAUSE = 1500

/**
 * Attendance and media are included unless they are explicitly false, so leaving out the options
 * gives a full export. An empty tenant id becomes undefined, which JSON leaves out of the body.
 */
const exportBody = (
  tenantId: string,
  { mode, includeDatabase, includeAttendance, includeMedia }: ExportOptions = {},
) => ({
  tenantId: tenantId || undefined,
  mode,
  includeDatabase,
  includeAttendance: includeAttendance !== false,
  includeMedia: includeMedia !== false,
})

/**
 * The file travels as form data and the target as request parameters. A plain string is short for
 * a target with just that school id.
 */
function upload(file: File, target: RestoreTarget | string = {}) {
  const data = new FormData()
  data.append('file', file)
  const named = Object.entries(typeof target === 'string' ? { targetTenantId: target } : target)
  // Only empty strings are dropped; false is kept. So an empty targetTenantId with cloneMode true
  // leaves just cloneMode.
  return { data, params: Object.fromEntries(named.filter(([, value]) => value !== '')) }
}

/** Whatever type a bundle has: only a web page is none. */
async function downloadBundle(from: string, data?: object) {
  // The presence of a body decides the verb: exports post their options, other downloads are plain
  // reads.
  const answer = await apiClient.request(data ? 'post' : 'get', from, { data, timeout, responseType: 'blob' })
  const file = answer.data as unknown as Blob
  // A blob takes its type from the response header. Testing for a part of it also catches
  // "text/html; charset=utf-8", and an empty type passes.
  if (file.type.includes('text/html')) throw new Failure('Server mengembalikan halaman HTML.')
  return file
}

/**
 * The answer may be null or lack an id, so a caller must check before it polls.
 */
type Started = { id?: string } | null
type TierAccess = Omit<ReplicationTierConfig, 'enabled' | 'name'>

const getJobStatus = (id: string) => getRecord<BackupJob>(`${job(id)}/status`)

/**
 * Asks at once and then after each pause until the job ends. A failed status request is not caught
 * here, so it ends the polling too.
 */
async function pollJobUntilDone(id: string, onProgress?: (job: BackupJob) => void) {
  const start = Date.now()
  while (Date.now() - start < LONGEST_JOB) {
    const now = await getJobStatus(id)
    // Called before the status is judged, so the caller also sees the last state of a finished or
    // failed job.
    onProgress?.(now)
    if (now.status === 'COMPLETED') return now
    if (now.status === 'FAILED') throw new Failure(now.error || now.message || 'Pekerjaan background gagal.')
    // The pause starts after an answer has arrived, so status requests never overlap, however slow
    // the server is.
    await new Promise((resolve) => setTimeout(resolve, PAUSE))
  }
  throw new Failure('Pekerjaan memakan waktu terlalu lama (melebihi batas 30 menit).')
}

export const superadminBackupsApi = {
  // A record without a file path gets an empty string, so readers of the list can treat it as
  // text.
  list: () => getList(path, { clean: (raw: BackupRecord) => ({ ...raw, file_path: raw.file_path ?? '' }) }),
  restore: (id: string, newTenantId: string) => apiRequest('post', `${one(id)}/restore`, { data: { newTenantId } }),
  cloneSnapshot: (id: string, data: RestoreTarget) => apiRequest('post', `${one(id)}/clone`, { data, timeout }),
  downloadBlob: (id: string) => downloadBundle(`${one(id)}/download`),
  exportBundle: (tenantId: string, options?: ExportOptions) =>
    downloadBundle(`${path}/export-bundle`, exportBody(tenantId, options)),
  // Sends the whole file but no target. Its limit is three minutes, against ten for the requests
  // that import or download a bundle.
  inspectBundle: (file: File) =>
    apiRequest<BundleManifest | null>('post', `${path}/inspect-bundle`, {
      repeatable: true,
      ...upload(file),
      timeout: 180_000,
    }),
  importBundle: (file: File, target?: RestoreTarget | string) =>
    apiRequest<ImportResult | null>('post', `${path}/import-bundle`, { ...upload(file, target), timeout }),
  startExportJob: (tenantId: string, options?: ExportOptions) =>
    apiRequest<Started>('post', '/academic/backup/export-async', {
      event: true,
      data: exportBody(tenantId, options),
    }),
  startRestoreJob: (file: File, target?: RestoreTarget | string) =>
    apiRequest<Started>('post', '/academic/backup/import-async', { ...upload(file, target), timeout }),
  getJobStatus,
  downloadJobResult: (id: string) => downloadBundle(`${job(id)}/download`),
  pollJobUntilDone,
  // The answer may be null or hold only some tiers, so it has to be completed before use as a full
  // configuration.
  getReplicationConfig: () => apiRequest<Partial<ReplicationConfig> | null>('get', `${path}/replication/config`),
  saveReplicationConfig: (data: ReplicationConfig) =>
    apiRequest('post', `${path}/replication/config`, { repeatable: true, data }),
  testReplicationConnection: (data: { tier: Tier; config: TierAccess }) =>
    apiRequest<{ latencyMs?: number } | null>('post', `${path}/replication/test`, { repeatable: true, data }),
  getReplicationStatus: () => apiRequest<ReplicationStatus | null>('get', `${path}/replication/status`),
  syncReplication: (targetTier: Tier | 'all') =>
    apiRequest('post', `${path}/replication/sync`, { repeatable: true, data: { targetTier } }),
  // Takes a school id or the value "system" for the platform baseline.
  createManualSnapshot: (tenantId: string) =>
    apiRequest('post', `${path}/create-snapshot`, { event: true, data: { tenantId } }),
  factoryResetToFreshBaseline: (confirmation: string) =>
    apiRequest('post', `${path}/factory-reset`, { repeatable: true, data: { confirmation } }),
}

export const purgeTenantData = () => apiRequest('post', '/settings/backup/purge-tenant', { repeatable: true })

/** The manifest of a bundle. An answer without one is a refusal. */
export async function readManifest(file: File) {
  const { data, message = '' }: Envelope<BundleManifest | null> = await superadminBackupsApi.inspectBundle(file)
  // The request itself succeeded here, so the failure is marked as a refusal by hand. Callers thus
  // get either a manifest or an error, never null.
  if (!data) throw new Failure(message, { isRefusal: true, status: 200 })
  return data
}
