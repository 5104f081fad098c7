/*
 * Packs a school's data into one file and keeps it as a row of the shared store, the bytes in
 * base64 beside the entry that describes them. A new snapshot is gathered, packed, described and
 * stored; then older files of the same sort lose their content, and the new row goes on to
 * replication. Downloads decode the bytes from the row, so an entry without content can still be
 * listed but no longer fetched.
 */
import { found, Refusal, text, type Answer, type Call } from '../engine/action.ts'
import { addDays, today } from '../engine/clock.ts'
import type { Row } from '../engine/store.ts'
import { pack, sha256, type Bundle } from './bundle.ts'
import { replicate } from './replication.ts'
import { gather, type Contents } from './schoolData.ts'

export const kind = 'server/backup'
export type Snapshot = Row<typeof kind>

/** Each school's newest files are kept; older entries stay in the list without theirs. */
const KEPT = 10

function entryOf(tenant: Bundle['tenant'], bytes: Buffer, id: string, at: string, word = 'backup'): Snapshot {
  // The word in the name is what isWhole later looks for, right after the last slash of the path.
  // A seeded id such as contoh-3 has exactly eight characters and so appears in full.
  const name = `kelvora_${word}_${text(tenant.subdomain || tenant.id)}_${at.slice(0, 10)}_${id.slice(-8)}.kelvora`
  return {
    id,
    tenant_id: text(tenant.id),
    name: text(tenant.name),
    status: 'READY',
    file_path: `s3://kelvora-platform-backups/${text(tenant.id)}/${name}`,
    file_size_bytes: bytes.length,
    snapshot_date: at,
    checksum_sha256: sha256(bytes),
  }
}

/** Exports of a part never push out a whole one. */
const isWhole = ({ file_path }: Snapshot) => file_path.includes('/kelvora_backup_')

export function takeSnapshot({ store, shared }: Call, school: string, contents: Contents = {}) {
  const bundle = gather(store, school, contents)
  const bytes = pack(bundle)
  // Only an explicit false makes a part; an omitted choice still counts as whole.
  const word = Object.values(contents).includes(false) ? 'part' : 'backup'
  const entry = entryOf(bundle.tenant, bytes, crypto.randomUUID(), new Date().toISOString(), word)
  const snapshot = { ...entry, content: bytes.toString('base64') }
  shared.put(kind, snapshot)
  const stored = shared
    .find(kind, { tenant_id: school })
    .filter((one) => one.content && isWhole(one) === isWhole(snapshot))
  // Relies on find giving the oldest first: with twelve files of one sort, the first two lose
  // their content, and with ten or fewer the slice is empty. Restores count among the parts here,
  // since their path lacks the backup word.
  for (const { content: _, ...old } of stored.slice(0, -KEPT)) shared.put(kind, { ...old, status: 'PURGED' })
  replicate(shared, [snapshot])
  return snapshot
}

/** Enters a restore in the school's history, with the file that it was made from. */
export function noteRestore({ shared }: Call, school: string, bytes: Buffer) {
  const entry = entryOf(
    found(shared.get('tenant', school)),
    bytes,
    crypto.randomUUID(),
    new Date().toISOString(),
    'restore',
  )
  shared.put(kind, { ...entry, status: 'RESTORED', restore_status: 'COMPLETED', content: bytes.toString('base64') })
  return entry
}

export function bytesOf({ content }: Snapshot) {
  if (!content) throw new Refusal(404, 'Berkas cadangan ini sudah tidak tersimpan.')
  return Buffer.from(content, 'base64')
}

export const fileNameOf = ({ file_path }: Snapshot) => file_path.split('/').at(-1)!

export const download = (snapshot: Snapshot): Answer => ({
  file: { name: fileNameOf(snapshot), type: 'application/zip', bytes: bytesOf(snapshot) },
})

/**
 * Setting content to undefined after the spread keeps the file itself out of the listing.
 */
export const shown = ({ name, ...entry }: Snapshot) => ({
  ...entry,
  content: undefined,
  Tenant: entry.tenant_id === 'system' ? null : { name },
})

/** One in each state. They are real bundles, of schools as they were on their first day. */
export function seedSnapshots(tenants: Bundle['tenant'][]): Snapshot[] {
  const states = [
    ['samudra', 45, 'PURGED'],
    ['kencana', 20, 'FAILED'],
    ['samudra', 9, 'RESTORED'],
    ['system', 3, 'READY'],
    ['samudra', 1, 'READY'],
  ] as const
  return states.map(([school, days, status], place) => {
    const tenant = tenants.find(({ id }) => id === school)!
    const bytes = pack({ tenant, records: {}, media: {} })
    const entry = entryOf(tenant, bytes, `contoh-${place + 1}`, `${addDays(today(), -days)}T02:00:00.000Z`)
    // READY and RESTORED both begin with RE and keep their bytes; for PURGED and FAILED the spread
    // of false adds nothing.
    return { ...entry, status, ...(status.startsWith('RE') && { content: bytes.toString('base64') }) }
  })
}
