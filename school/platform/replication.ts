// The mirrors are simulated: nothing leaves. One whose address holds "offline" cannot be reached.
import { platformStaff } from '../engine/access.ts'
import { action, Refusal, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import type { Records, Row } from '../engine/store.ts'

const kind = 'server/replica'
const path = 'admin/backups/replication'
const tiers = ['tier2', 'tier3'] as const
type Replica = Row<typeof kind>

const isReachable = (endpoint?: string | null) =>
  /^https?:\/\/\S+$/.test(endpoint ?? '') && !endpoint!.includes('offline')
const byTier = (shared: Records, show: (replica: Replica) => object) =>
  Object.fromEntries(shared.find(kind).map((replica) => [replica.id, show(replica)]))

/**
 * Backups without content are left out. A key is the file path without its first three segments,
 * so "a/b/c/d/e.zip" gives "d/e.zip". The result counts the mirrors reached, and 0 means that
 * nothing was copied.
 */
export function replicate(shared: Records, snapshots: Row<'server/backup'>[]) {
  const keys = snapshots
    .filter(({ content }) => content)
    .map(({ file_path }) => file_path.split('/').slice(3).join('/'))
  const reached = shared.find(kind).filter(({ enabled, endpoint }) => enabled && isReachable(endpoint))
  // The set keeps a repeated run from listing a key twice. Keys are only added here, so one stays
  // listed after its backup is gone.
  for (const replica of reached) shared.put(kind, { ...replica, keys: [...new Set([...replica.keys, ...keys])] })
  return reached.length
}

const tier = is.object({
  ...texts('name', 'endpoint', 'bucket', 'accessKeyId', 'secretAccessKey', 'region'),
  enabled: is.flag,
  forcePathStyle: is.flag,
})

export const replication: Family = {
  actions: [
    {
      method: 'get',
      path: `${path}/config`,
      who: platformStaff,
      // The undefined values must follow the spread, or the stored secret would be sent along.
      run: ({ shared }) => ({
        data: byTier(shared, (replica) => ({ ...replica, keys: undefined, secretAccessKey: undefined })),
      }),
    },
    action({
      method: 'post',
      path: `${path}/config`,
      who: platformStaff,
      body: { tier2: tier, tier3: tier },
      run: ({ shared, body }) => {
        for (const id of tiers) {
          const before = shared.get(kind, id)!
          // A tier that the body leaves out spreads nothing and keeps its stored settings.
          const changed = { ...before, ...body[id] } as Replica
          if (changed.enabled && !changed.endpoint)
            throw new Refusal(422, 'Endpoint wajib diisi untuk tier yang aktif.')
          const isSameStore = changed.endpoint === before.endpoint && changed.bucket === before.bucket
          // The config answer omits the secret, so a form sent back without one keeps the stored
          // secret. An empty string therefore cannot clear it.
          const secretAccessKey = changed.secretAccessKey || before.secretAccessKey
          // The key list describes one store. Moving tier2 from port 9000 to 9001 empties it until
          // the next replication, while a new region or name leaves it alone.
          shared.put(kind, { ...changed, secretAccessKey, keys: isSameStore ? before.keys : [] })
        }
        return { data: null }
      },
    }),
    action({
      method: 'post',
      path: `${path}/test`,
      who: platformStaff,
      body: { tier: required(is.oneOf(...tiers)), config: required(tier) },
      run: ({ body }) => {
        // Judges the config in the body, not the stored one, and saves nothing, so settings can be
        // tried before they are kept.
        if (!isReachable(body.config.endpoint)) throw new Refusal(422, 'Endpoint tidak dapat dihubungi.')
        return { data: { latencyMs: body.tier === 'tier2' ? 4 : 86 } }
      },
    }),
    {
      method: 'get',
      path: `${path}/status`,
      who: platformStaff,
      // Status is worked out from the address at each request and does not depend on enabled: a
      // disabled tier with a valid address reads ONLINE.
      run: ({ shared }) => ({
        data: {
          primary: { endpoint: 'http://127.0.0.1:9000' },
          ...byTier(shared, ({ enabled, endpoint, keys }) => ({
            enabled,
            endpoint,
            keys,
            status: isReachable(endpoint) ? 'ONLINE' : 'OFFLINE',
          })),
        },
      }),
    },
    action({
      method: 'post',
      path: `${path}/sync`,
      who: platformStaff,
      body: { targetTier: is.oneOf('all') },
      run: ({ shared }) => {
        const reached = replicate(shared, shared.find('server/backup'))
        // Zero means that no tier is both enabled and reachable. Running the sync again is
        // harmless, as known keys are merged.
        if (!reached) throw new Refusal(409, 'Tidak ada node replika aktif yang dapat dihubungi.')
        return { data: null, message: `Seluruh arsip tersalin ke ${reached} node replika.` }
      },
    }),
  ],
  seeds: {
    system: {
      // Both ids must exist, because saving the config reads each tier without checking for a
      // missing row. The second starts disabled, since an enabled tier without an endpoint is
      // refused there.
      [kind]: () => {
        const usual = { bucket: 'kelvora-platform-backups', secretAccessKey: '', forcePathStyle: true, keys: [] }
        return [
          {
            ...usual,
            id: 'tier2',
            enabled: true,
            name: 'LAN Mirror (Mesin 2)',
            endpoint: 'http://192.168.1.20:9000',
            accessKeyId: 'cadangan',
            region: 'us-east-1',
          },
          {
            ...usual,
            id: 'tier3',
            enabled: false,
            name: 'Cloud Mirror (Cloudflare R2)',
            endpoint: '',
            accessKeyId: '',
            region: 'auto',
          },
        ]
      },
    },
  },
}
