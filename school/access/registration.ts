/*
 * Opens schools on this server and answers the questions asked before anyone has an account. A
 * tenant's own record and the server's settings live in the shared store, while its users go into
 * the store that belongs to its id. Registration and the first restore both go through
 * createTenant, which checks the name and the hosts before it writes. Registration then adds an
 * administrator to the new school and mails a ticket, which the verification route later redeems
 * to mark the address as verified.
 */
import { reservedNames } from '../../src/core/hosts.ts'
import { keepPosts, postsOfSchool } from '../academic/posts.ts'
import { anybody } from '../engine/access.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { uploadedBundle } from '../platform/bundle.ts'
import { restoreInto, settingsOf } from '../platform/schoolData.ts'
import { checkPassword, freeEmail } from './account.ts'
import { roleId } from './people.ts'

/**
 * Reserved names count as taken, so they get the same answer as a name that a school already has.
 * The comparison is exact, so callers pass the name in lower case, as freeSubdomain stores it.
 */
const isTaken = ({ shared }: Call, subdomain: string) =>
  reservedNames.includes(subdomain) || shared.find('tenant', { subdomain }).length > 0

export function freeSubdomain(call: Call, wanted: unknown) {
  const subdomain = text(wanted).trim().toLowerCase()
  // One label of 1 to 63 characters that neither starts nor ends with a hyphen: "smk-1" and "a"
  // pass, "-smk" and "smk-" do not. An empty name fails here too, so a subdomain is mandatory.
  if (!/^[a-z0-9](?:[a-z0-9-]{0,61}[a-z0-9])?$/.test(subdomain)) {
    throw new Refusal(422, 'Format subdomain tidak valid.')
  }
  if (isTaken(call, subdomain)) throw new Refusal(409, 'Subdomain sudah digunakan.')
  return subdomain
}

export const isHostName = (name: string) => /^([a-z0-9]([a-z0-9-]*[a-z0-9])?\.)+[a-z]{2,}$/.test(name)

/** A school's own host name; none is null. */
export function freeHost({ shared }: Call, wanted: unknown) {
  const custom_domain = text(wanted).trim().toLowerCase()
  if (!custom_domain) return null
  if (!isHostName(custom_domain)) throw new Refusal(422, 'Format domain tidak valid.')
  if (shared.find('tenant', { custom_domain }).length) throw new Refusal(409, 'Domain sudah digunakan.')
  return custom_domain
}

/** A new school, as empty as a real one on its first day. */
export function createTenant(call: Call, fields: Record<string, unknown>, id: string = crypto.randomUUID()) {
  const name = text(fields.name).trim()
  if (!name) throw new Refusal(422, 'Nama sekolah wajib diisi.')
  const subdomain = freeSubdomain(call, fields.subdomain)
  const defaults = { jenjang: 'SMK', timezone: 'Asia/Jakarta', absensi_mode: 'MULTI_SESI', status: 'ACTIVE' }
  const hosts = { subdomain, domain: subdomain, custom_domain: freeHost(call, fields.custom_domain) }
  // Later spreads win. The caller's fields replace the defaults, but the checked hosts, the id,
  // the trimmed name and the creation time replace whatever the fields held under the same keys,
  // so a raw subdomain never reaches the record.
  const tenant = { ...defaults, ...fields, ...hosts, id, name, created_at: new Date().toISOString() }
  call.shared.put('tenant', tenant)
  keepPosts(call.store.of(tenant.id), postsOfSchool(tenant.id))
  // The one school of a server for a single one has come.
  const preset = call.shared.get('setting', 'registration')
  // Only a server that has this setting is marked. The rest of the setting is spread in because
  // the record is put as a whole.
  if (preset) call.shared.put('setting', { ...preset, is_registered: true })
  return tenant
}

const form = {
  ...texts('tenant_name', 'tenant_domain', 'npsn', 'alamat', 'absensi_mode'),
  ...texts('admin_full_name', 'admin_phone', 'admin_email', 'admin_password'),
  agreedToTerms: is.flag,
}

function register(call: CallWith<typeof form>) {
  const { store, shared, accounts, mail, body } = call
  const { tenant_name, tenant_domain, npsn, alamat, absensi_mode, admin_full_name, admin_phone } = body
  const preset = shared.get('setting', 'registration')
  // Both flags are needed: is_registered alone does not stop further schools on a server that
  // takes many.
  if (preset?.is_single_tenant && preset.is_registered)
    throw new Refusal(409, 'Registrasi sekolah sudah selesai dilakukan untuk server ini.')
  // A school that sends no npsn skips this check, so several without one can exist side by side.
  if (npsn && shared.find('tenant', { npsn }).length) throw new Refusal(409, 'Sekolah Sudah Terdaftar')
  // Address and password are checked before createTenant writes anything, so a refusal here leaves
  // no school behind without an administrator.
  const email = freeEmail(call, body.admin_email)
  const password = checkPassword(body.admin_password)
  const tenant = createTenant(call, {
    name: tenant_name,
    subdomain: tenant_domain,
    npsn,
    address: alamat,
    absensi_mode,
  })
  const id = crypto.randomUUID()
  const admin = { full_name: admin_full_name, no_hp: admin_phone, role_id: roleId('ADMIN'), status: 'ACTIVE' }
  // The administrator belongs in the new school's store, not in the one the call came with. The
  // password stays out of this record and goes to accounts under the same school and user id.
  store.of(tenant.id).put('user', { ...admin, id, email, email_verified: false, has_completed_onboarding: false })
  accounts.setPassword(tenant.id, id, password)
  mail(email, 'Verifikasi email Anda', `/verify-email?token=${accounts.ticket('verify', tenant.id, id)}`)
  return { data: { tenant_id: tenant.id, email }, message: 'Registrasi berhasil. Silakan cek email Anda.' }
}

/** The national register, as far as one needs it for trying. */
const nationalRegister: Record<string, { nama: string; alamat: string }> = {
  '20219001': { nama: 'SMK Bina Nusantara Mandiri', alamat: 'Jl. Soekarno Hatta No. 590, Bandung' },
  '20219002': { nama: 'SMA Negeri 12 Harapan Bangsa', alamat: 'Jl. Sekejati No. 36, Bandung' },
  '20104455': { nama: 'SMP Islam Terpadu Cahaya Ilmu Pengetahuan', alamat: 'Jl. Pemuda No. 8, Jakarta Timur' },
}

export const registration: Family = {
  actions: [
    {
      method: 'get',
      path: 'auth/registration-preset',
      who: anybody,
      run: ({ shared }) => ({ data: shared.get('setting', 'registration') ?? { is_single_tenant: false } }),
    },
    {
      method: 'get',
      path: 'auth/check-domain',
      who: anybody,
      run: (call) => {
        const available = !isTaken(call, text(call.query.domain).toLowerCase())
        // Spreading false adds nothing, so the message appears only when the name is taken.
        return { data: { available }, ...(!available && { message: 'Subdomain sudah digunakan.' }) }
      },
    },
    {
      method: 'get',
      path: 'auth/check-email',
      who: anybody,
      run: ({ shared, store, query }) => {
        const email = text(query.email).trim().toLowerCase()
        // Users are kept per school, so an address is free only if no tenant's store holds it.
        return { available: !shared.find('tenant').some(({ id }) => store.of(id).find('user', { email }).length) }
      },
    },
    {
      method: 'get',
      path: 'sekolah/lookup-npsn/:npsn',
      who: anybody,
      run: ({ shared, params }) => {
        const npsn = text(params.npsn)
        // A school on this server answers before the national register is asked: once a tenant has
        // npsn 20219001, its own name and address are returned.
        const [known] = shared.find('tenant', { npsn })
        if (known) {
          const registered_info = { name: known.name, subdomain: known.subdomain }
          return { data: { is_registered: true, registered_info, data: { nama: known.name, alamat: known.address } } }
        }
        return { data: { is_registered: false, data: found(nationalRegister[npsn]) } }
      },
    },
    action({ method: 'post', path: 'auth/register-tenant', who: anybody, body: form, run: register }),
    {
      method: 'get',
      path: 'auth/verify-email',
      who: anybody,
      run: ({ accounts, store, query }) => {
        // The caller needs no session here: school and user both come from the redeemed ticket,
        // not from the request.
        const { school, user } = accounts.redeem('verify', text(query.token))
        const records = store.of(school)
        records.put('user', { ...found(records.get('user', user)), email_verified: true })
        return { data: { verified: true }, message: 'Email Anda telah diverifikasi.' }
      },
    },
    action({
      method: 'post',
      path: 'auth/resend-verification',
      who: anybody,
      body: texts('email', 'phone'),
      run: ({ shared, store, accounts, body, mail }) => {
        const { email, phone } = body
        // The email wins when both are sent. It is trimmed and lowered before the comparison,
        // while the phone number is compared as it was typed.
        const match = email ? { email: text(email).trim().toLowerCase() } : { no_hp: phone }
        // One address may have accounts in several schools, so each school with an unverified
        // match gets its own ticket and its own message. The answer is the same whether or not
        // anything matched.
        for (const { id: school } of shared.find('tenant')) {
          const [user] = store.of(school).find('user', { ...match, email_verified: false })
          if (!user) continue
          const link = `/verify-email?token=${accounts.ticket('verify', school, user.id)}`
          mail(text(email || phone), 'Verifikasi email Anda', link)
        }
        return { data: null, message: 'Tautan baru telah dikirim.' }
      },
    }),
    {
      method: 'post',
      path: 'auth/inspect-initial-bundle',
      who: anybody,
      run: (call) => ({ data: { ...uploadedBundle(call).manifest, size_bytes: call.files.file!.bytes.length } }),
    },
    action({
      method: 'post',
      path: 'auth/restore-initial-bundle',
      who: anybody,
      body: texts('cloneMode', 'targetSubdomain', 'targetName'),
      run: (call) => {
        // The system tenant is no school and does not count. Any other tenant closes this route,
        // which is otherwise open to anybody.
        if (call.shared.find('tenant').some(({ id }) => id !== 'system')) {
          throw new Refusal(409, 'Server ini sudah memiliki sekolah. Pemulihan awal tidak tersedia lagi.')
        }
        const { cloneMode, targetSubdomain, targetName } = call.body
        const bundle = uploadedBundle(call)
        // The flag arrives as text, so only the exact word "true" makes a clone. Then the target's
        // name and subdomain replace those of the bundle, because they are spread last: a bundle
        // of "smk1" with target "demo" becomes "demo". Otherwise the bundle's own values stay.
        const target = cloneMode === 'true' ? { subdomain: targetSubdomain, name: targetName } : {}
        const tenant = createTenant(call, {
          ...settingsOf(bundle.tenant),
          subdomain: bundle.tenant.subdomain,
          ...target,
        })
        // This follows createTenant because the data goes in under the new tenant's id, not under
        // the one the bundle came from.
        restoreInto(call.store, tenant.id, bundle)
        return { data: { tenant } }
      },
    }),
  ],
}
