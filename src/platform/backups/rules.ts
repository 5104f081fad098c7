/*
 * Holds the types of the backup pages and the pure rules over them: how snapshots are sorted and
 * named, what a manifest contains, whether a copy's subdomain will do, and on how many stores a
 * bundle lies. Nothing here sends a request or keeps state; apart from the file names, which read
 * the clock, results depend on the arguments alone. Form values pass through `cloneTarget` or
 * `trimmedTier` to lose stray spaces.
 */
import { formatDecimal } from '@/core/format'

export type ExportMode = 'FULL' | 'DATABASE_ONLY' | 'MEDIA_ONLY'
export type RestoreMode = 'AUTO' | 'DATABASE_ONLY' | 'MEDIA_ONLY'

export type ExportOptions = {
  mode?: ExportMode
  includeDatabase?: boolean
  includeAttendance?: boolean
  includeMedia?: boolean
}

export type RestoreTarget = {
  targetTenantId?: string
  targetSubdomain?: string
  targetName?: string
  /** A new school is made from the bundle. */
  cloneMode?: boolean
  restoreMode?: RestoreMode
}

export type BackupJob = {
  id: string
  /** Any other than `COMPLETED` and `FAILED` still runs. */
  status: string
  progress?: number
  message?: string
  error?: string
  result?: { filename?: string }
}

export type BackupRecord = {
  id: string
  /** `system` or none for the platform's baseline. */
  tenant_id?: string | null
  Tenant?: { name?: string } | null
  status: string
  restore_status?: string | null
  /** `s3://bucket/key` */
  file_path: string
  /**
   * May come as text or be missing; `backupSize` copes with both.
   */
  file_size_bytes?: number | string | null
  snapshot_date: string
  checksum_sha256?: string | null
}

export type BundleManifest = {
  source_tenant?: { name?: string; subdomain?: string }
  /**
   * `contentsOf` prefers `total_records` and turns to `total_db_records` only when the former is
   * missing, so a stored 0 stays 0.
   */
  stats?: { total_records?: number; total_db_records?: number; total_media_files?: number }
}

/** What an import tells of its work. */
export type ImportResult = {
  tenant?: { name?: string; subdomain?: string }
  restored_records?: number
  restored_media?: number
  skipped?: number
}

export type Tier = 'tier2' | 'tier3'
export type ReplicationTierConfig = {
  enabled: boolean
  name: string
  endpoint: string
  bucket: string
  accessKeyId: string
  /** Only ever written. Left empty, the stored one stays. */
  secretAccessKey: string
  region: string
  forcePathStyle: boolean
}
export type ReplicationConfig = Record<Tier, ReplicationTierConfig>

type TierState = { enabled?: boolean; status?: string; keys?: string[]; endpoint?: string }
/**
 * `replica` stands in for the second tier when `tier2` is absent.
 */
export type ReplicationStatus = {
  primary?: { endpoint?: string }
  tier2?: TierState
  replica?: TierState
  tier3?: TierState
}

export const FACTORY_RESET_PHRASE = 'NNNCW JMKOKY UVWIUKI'

export const restoreModeLabels: Record<RestoreMode, string> = {
  AUTO: 'Lengkap (Basis Data & Media)',
  DATABASE_ONLY: 'Hanya Basis Data',
  MEDIA_ONLY: 'Hanya Berkas Media',
}

export const tierLabels: Record<Tier, string> = { tier2: 'Tier 2 (LAN)', tier3: 'Tier 3 (Cloud)' }

/**
 * An empty school name falls back as a missing one does (`||`), whereas a count of 0 is kept
 * (`??`).
 */
export const contentsOf = ({ source_tenant, stats }: BundleManifest) => ({
  name: source_tenant?.name || 'Sekolah',
  records: stats?.total_records ?? stats?.total_db_records ?? 0,
  media: stats?.total_media_files ?? 0,
})

/**
 * Missing or unreadable sizes count as 0. The change to MB comes only above 1,048,576 bytes:
 * exactly that many still read "1.024,0 KB", one more reads "1,00 MB".
 */
export function backupSize(size: BackupRecord['file_size_bytes']) {
  const bytes = Number(size) || 0
  return bytes > 1_048_576 ? `${formatDecimal(bytes / 1_048_576, 2)} MB` : `${formatDecimal(bytes / 1024)} KB`
}

export const isRestore = ({ restore_status, file_path }: BackupRecord) =>
  restore_status === 'COMPLETED' || file_path.includes('restore')

/**
 * Null, missing and empty ids all fall under the one key `system`, so those snapshots are grouped
 * together.
 */
export const schoolKeyOf = ({ tenant_id }: BackupRecord) => tenant_id || 'system'
export const schoolNameOf = ({ Tenant }: BackupRecord) => Tenant?.name || 'System Platform'

export const canClone = (backup: BackupRecord) =>
  backup.status === 'READY' && backup.tenant_id !== 'system' && backup.file_path.includes('.kelvora')

/**
 * Sorts a copy, so a cached list passed in keeps its order. `newestBySchool` reverses the result
 * on purpose: `Object.fromEntries` lets the last entry of a key win, so the newest has to come
 * last.
 */
export const newestFirst = (backups: BackupRecord[]) =>
  backups.toSorted((a, b) => Date.parse(b.snapshot_date) - Date.parse(a.snapshot_date))

/** For each school, the id of its newest snapshot that can be restored. */
export const newestBySchool = (backups: readonly BackupRecord[]): Record<string, string> =>
  Object.fromEntries(
    newestFirst(backups.filter(({ status }) => status === 'READY'))
      .reverse()
      .map((backup) => [schoolKeyOf(backup), backup.id]),
  )

/**
 * The day is that of UTC, not of the user's clock: at 06:30 in a zone seven hours ahead, it is
 * still the day before.
 */
const utcDate = () => new Date().toISOString().slice(0, 10)
export const backupFileName = () => `kelvora_backup_${utcDate()}.kelvora`
/**
 * Each character other than a letter from a to z or a digit becomes its own underscore: "SMK
 * Negeri 1" gives `smk_negeri_1`.
 */
export const migrationFileName = (school?: string) =>
  `kelvora_migration_${(school || 'school').toLowerCase().replace(/[^a-z0-9]/g, '_')}_${utcDate()}.kelvora`

/**
 * Looks at the ending alone and minds the case: `a.zip` passes, `a.zip.txt` does not.
 */
export const isBundleName = (name: string) => /\.(kelvora|zip)$/.test(name)

/**
 * "Smk.Satu" becomes `smksatu-demo`, and a missing subdomain `tenant-demo`. These are only
 * suggestions, which `cloneProblem` still has to check.
 */
export const cloneDefaults = (source: BundleManifest['source_tenant']) => ({
  subdomain: `${(source?.subdomain || 'tenant').toLowerCase().replace(/[^a-z0-9-]/g, '')}-demo`,
  name: `${source?.name || 'Sekolah'} (Demo)`,
})

/** Why a copy cannot be made under this subdomain and name. */
export function cloneProblem({ subdomain, name }: { subdomain: string; name: string }, source?: string) {
  // Must be normalised just as in `cloneTarget`, or the subdomain checked would differ from the
  // one sent.
  const wanted = subdomain.trim().toLowerCase()
  // Without a source this never matches, as `wanted` is always a string.
  if (wanted === source?.toLowerCase()) return `Subdomain kloning harus berbeda dari subdomain asal (${source})`
  // Hyphens may stand only between letters or digits: `a` and `a-b` pass, `-demo` fails. A name
  // made of spaces trims to an empty text and fails too.
  const isWhole = /^[a-z0-9]([a-z0-9-]*[a-z0-9])?$/.test(wanted) && name.trim()
  return isWhole ? undefined : 'Harap lengkapi subdomain baru & nama sekolah tujuan dengan format yang valid'
}

export const cloneTarget = ({ subdomain, name }: { subdomain: string; name: string }) => ({
  targetSubdomain: subdomain.trim().toLowerCase(),
  targetName: name.trim(),
})

export type ReplicaBadge = {
  type: 'PRIMARY_STANDALONE' | 'HA_SYNCED' | 'PARTIALLY_SYNCED' | 'REPLICA_OFFLINE'
  label: string
  tooltip: string
}

/** On how many of the stores a bundle lies. */
export function getReplicaSyncStatus(path: string, status?: ReplicationStatus | null): ReplicaBadge | undefined {
  // Only bundles in an S3 store can have replicas; other paths get no badge.
  if (!path.startsWith('s3://')) return undefined
  const key = path.replace(/^s3:\/\/[^/]*\//, '')
  const fileName = path.slice(path.lastIndexOf('/') + 1)
  const primary = status?.primary?.endpoint || 'Mesin 1'
  // Tiers that are not enabled drop out and do not count towards the total. The own `tier`,
  // `label` and `usual` come after the spread, so the status cannot override them.
  const replicas = [
    { ...(status?.tier2 ?? status?.replica), tier: 'Tier 2', label: tierLabels.tier2, usual: 'Mesin 2' },
    { ...status?.tier3, tier: 'Tier 3', label: tierLabels.tier3, usual: 'Cloudflare R2' },
  ]
    .filter(({ enabled }) => enabled)
    .map((replica) => ({ ...replica, isOnline: replica.status === 'ONLINE' }))
  if (!replicas.length) {
    return { type: 'PRIMARY_STANDALONE', label: 'Mesin 1 (Primer)', tooltip: `Tersimpan di MinIO Primer (${primary})` }
  }
  // A replica may keep the bundle under another folder, so the same file name at the end is
  // enough. The check for an empty name matters, as every text ends with an empty one.
  const isBundle = (stored: string) => stored === key || (!!fileName && stored.endsWith(fileName))
  // An offline replica counts as lacking even if its last known keys include the bundle.
  const lacking = replicas.filter(({ isOnline, keys }) => !(isOnline && keys?.some(isBundle)))
  // The 1 is the primary, which is taken to hold the bundle without a lookup. With two replicas,
  // one of them offline, 3 - 1 gives "2/3 Sync".
  const total = 1 + replicas.length
  const copies = total - lacking.length
  if (!lacking.length) {
    const lines = replicas.map(({ label, endpoint, usual }) => `• ${label}: ${endpoint || usual}`)
    return {
      type: 'HA_SYNCED',
      label: total === 3 ? '3/3 Sync (HA Max)' : '2/2 Sync (HA)',
      tooltip: [`Tersedia di ${total} Node Storage (HA Terverifikasi):`, `• Primer: ${primary}`, ...lines].join('\n'),
    }
  }
  // One offline replica among the lacking is enough for `REPLICA_OFFLINE`; `PARTIALLY_SYNCED`
  // means that all the lacking ones are online.
  const lines = lacking.map(({ tier, isOnline }) => `• ${tier} (${isOnline ? 'Belum Sync' : 'Offline'})`)
  return {
    type: lacking.every(({ isOnline }) => isOnline) ? 'PARTIALLY_SYNCED' : 'REPLICA_OFFLINE',
    label: `${copies}/${total} Sync`,
    tooltip: [`Tersimpan di ${copies} dari ${total} Node Storage.`, 'Status node replika:', ...lines].join('\n'),
  }
}

/**
 * Used by `tierConfigOf` when a stored name or region is missing or empty.
 */
const usualTiers = {
  tier2: { name: 'LAN Mirror (Mesin 2)', region: 'us-east-1' },
  tier3: { name: 'Cloud Mirror (Cloudflare R2)', region: 'auto' },
}

/** A tier as its form begins: never with a stored secret. */
export const tierConfigOf = (tier: Tier, stored?: Partial<ReplicationTierConfig>): ReplicationTierConfig => ({
  enabled: !!stored?.enabled,
  name: stored?.name || usualTiers[tier].name,
  endpoint: stored?.endpoint || '',
  bucket: stored?.bucket || 'kelvora-platform-backups',
  accessKeyId: stored?.accessKeyId || '',
  secretAccessKey: '',
  region: stored?.region || usualTiers[tier].region,
  forcePathStyle: stored?.forcePathStyle !== false,
})

/**
 * Booleans pass unchanged. A secret of mere spaces becomes empty and so counts as not given. The
 * cast is needed because `Object.fromEntries` forgets the field names.
 */
export const trimmedTier = (tier: ReplicationTierConfig) =>
  Object.fromEntries(
    Object.entries(tier).map(([field, value]) => [field, typeof value === 'string' ? value.trim() : value]),
  ) as ReplicationTierConfig
