// Tunnels are simulated: the practice school runs no commands and publishes nothing.
import { z } from 'zod'

import { isHostName } from '../access/registration.ts'
import { administrators, platformStaff } from '../engine/access.ts'
import { action, found, Refusal, type Action, type Call, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import type { Row } from '../engine/store.ts'

const kind = 'server/tunnel'
/**
 * Holds at most one row for each school, since the school's id is also the row's id.
 */
const domains = 'server/domain'
const path = 'system/tamsu-tunnel'
const who = [administrators, platformStaff]
type Tunnel = Row<typeof kind>

/**
 * Shared by setup and edit. The port must be a whole number from 1 to 65535, so 0 is refused.
 */
const fields = { app_name: required(is.text, 'Nama instansi wajib diisi.'), local_port: z.int().min(1).max(65_535) }

/** A school's own tunnels; the platform's people see all. */
const tunnelsOf = ({ shared, isPlatform, user }: Call) =>
  shared.find(kind, isPlatform ? {} : { school: user.tenant_id })
/**
 * Looks only among the tunnels that the caller may see, so another school's tunnel is treated just
 * like an id that does not exist. Every route with an id goes through here before it reads or
 * changes anything.
 */
const named = (call: Call) => found(tunnelsOf(call).find(({ id }) => id === call.id))
const shown = (tunnel: Tunnel) => ({ ...tunnel, wg_status: { status: tunnel.status } })

/**
 * Replaces the whole row, so callers spread the stored tunnel first and then what changes.
 */
function save({ shared }: Call, tunnel: Tunnel) {
  shared.put(kind, tunnel)
  return { data: shown(tunnel) }
}

/**
 * Nothing is measured: the answer follows from the stored status and port. The latency and the age
 * of the handshake repeat the figures that the telemetry route gives, so change them in both
 * places.
 */
function diagnosis({ status, local_port }: Tunnel) {
  const isUp = status === 'connected'
  const details = [
    '1️⃣ Antarmuka WireGuard',
    isUp ? '✅ Antarmuka aktif.' : '❌ Antarmuka mati. Tekan Hubungkan pada kartu tunnel.',
    '2️⃣ Handshake gateway',
    ...(isUp
      ? ['✅ Handshake terakhir 12 detik lalu.', '⚠️ Latensi 184 ms, di atas 150 ms.']
      : ['❌ Tidak ada handshake.']),
    '3️⃣ Aplikasi lokal',
    `✅ 127.0.0.1:${local_port} menjawab.`,
  ]
  return { success: isUp, message: isUp ? 'Tunnel tersambung, tetapi latensinya tinggi.' : 'Tunnel terputus.', details }
}

/**
 * For routes that take no body; those with fields to check are built with action and spell out
 * path and who themselves.
 */
const at = (method: Action['method'], rest: string, run: Action['run']): Action => ({
  method,
  path: `${path}/${rest}`,
  who,
  run,
})

export const tunnels: Family = {
  actions: [
    at('get', 'tunnels', (call) => ({ data: tunnelsOf(call).map(shown) })),
    at('get', 'tunnels/:id', (call) => ({ data: shown(named(call)) })),
    action({
      method: 'post',
      path: `${path}/tunnels/setup`,
      who,
      body: { ...fields, subdomain_slug: required(is.text, 'Subdomain wajib diisi.') },
      run: (call) => {
        const { subdomain_slug, ...more } = call.body
        // Normalised before both checks, so that capitals or stray spaces cannot make a second
        // copy of a slug that is in use.
        const slug = subdomain_slug.trim().toLowerCase()
        // The slug is only one label, so an ending is added to test it as a host name: " SMKN7 "
        // becomes smkn7 and is tested as smkn7.id.
        if (!isHostName(`${slug}.id`)) throw new Refusal(422, 'Format subdomain tidak valid.')
        // Searches the tunnels of all schools, not just the caller's, because a slug may be used
        // once in the whole store.
        if (call.shared.find(kind, { slug }).length) throw new Refusal(409, 'Subdomain sudah digunakan.')
        return save(call, {
          ...more,
          slug,
          id: crypto.randomUUID(),
          school: call.user.tenant_id,
          status: 'disconnected',
        })
      },
    }),
    at('post', 'tunnels/:id/start', (call) => save(call, { ...named(call), status: 'connected' })),
    at('post', 'tunnels/:id/stop', (call) => save(call, { ...named(call), status: 'disconnected' })),
    action({
      method: 'post',
      path: `${path}/tunnels/:id/edit`,
      who,
      body: fields,
      // The declared fields are the name and the port; slug, school and status come from the
      // stored tunnel, so an edit does not disconnect it.
      run: (call) => save(call, { ...named(call), ...call.body }),
    }),
    at('delete', 'tunnels/:id', (call) => {
      // The lookup by named comes first, so a caller cannot remove a tunnel outside their own
      // list.
      call.shared.remove(kind, named(call).id)
      return { data: null }
    }),
    at('get', 'tunnels/:id/diagnose', (call) => ({ data: diagnosis(named(call)) })),
    at('get', 'tunnels/:id/telemetry', (call) => {
      // Figures are given for a connected tunnel only; a stopped one answers 409 instead of zeros.
      if (named(call).status !== 'connected') throw new Refusal(409, 'Tunnel terputus.')
      // Always twelve seconds before the request, as the diagnosis says.
      const last_handshake = new Date(Date.now() - 12_000).toISOString()
      return { data: { latency_ms: 184, rx_bytes: 48_300_000, tx_bytes: 312_700_000, last_handshake } }
    }),
    at('get', 'system/info', () => ({ data: { platform: 'Linux (simulasi)', wireguard_installed: true } })),
    at('post', 'system/install-wireguard', () => ({ data: null, message: 'WireGuard sudah terpasang.' })),
    at('get', 'custom-domain/status', ({ shared, user }) => {
      // A school without a row gets null, so the field is present in the answer either way.
      const custom_domain = shared.get(domains, user.tenant_id)?.custom_domain ?? null
      // No name is looked up, so none is ever found to lead here.
      return { data: { custom_domain, dns_verified: false } }
    }),
    action({
      method: 'post',
      path: `${path}/custom-domain`,
      who,
      body: { custom_domain: required(is.text, 'Domain wajib diisi.') },
      run: ({ shared, user, body }) => {
        // Stored in the same trimmed, lower-case form that the search for duplicates uses, without
        // which the two could miss each other.
        const custom_domain = body.custom_domain.trim().toLowerCase()
        if (!isHostName(custom_domain)) throw new Refusal(422, 'Format domain tidak valid.')
        if (shared.find(domains, { custom_domain }).length) throw new Refusal(409, 'Domain sudah digunakan.')
        // Written under the school's id, so a new domain replaces the former one.
        shared.put(domains, { id: user.tenant_id, school: user.tenant_id, custom_domain })
        return { data: { custom_domain } }
      },
    }),
    at('delete', 'custom-domain', ({ shared, user }) => {
      shared.remove(domains, user.tenant_id)
      return { data: null }
    }),
  ],
  seeds: {
    system: {
      // Seeded as connected, so diagnosis and telemetry have something to show before anyone
      // presses start. The school field, not the seed's owner, decides who sees the tunnel.
      [kind]: () => [
        {
          id: 'tunnel-1',
          school: 'cakrawala',
          slug: 'smkn7cakrawala',
          app_name: 'SMK Negeri 7 Cakrawala',
          local_port: 443,
          status: 'connected',
        },
      ],
    },
  },
}
