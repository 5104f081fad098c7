import { anybody } from '../engine/access.ts'
import { action, found, type Call, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import type { Doc } from '../engine/store.ts'

const kind = 'setting'
const id = 'system-config'

/** The configuration is read without a token, so the host tells whose it is. A server's number leads to its first school. */
function schoolOfHost({ shared, host, records }: Call) {
  const schools = shared.find('tenant').filter((tenant) => tenant.id !== 'system')
  const isAt = (name?: string) => (tenant: Doc) => !!name && [tenant.subdomain, tenant.custom_domain].includes(name)
  const named = schools.find(isAt(host.school)) ?? schools.find(isAt(host.name)) ?? schools.find(isAt(host.domain))
  const isNumber = /^[\d.]+$/.test(host.name) && host.name !== '127.0.0.1'
  return named ?? schools.find((tenant) => tenant.id === records.school) ?? (isNumber ? schools[0] : undefined)
}

/** What a school has set lies over what the platform has. */
export function configOf({ shared, store }: Pick<Call, 'shared' | 'store'>, school?: string): Doc {
  const tenant = school !== 'system' && shared.get('tenant', school)
  const own = tenant && { ...store.of(tenant.id).get(kind, id), timezone: tenant.timezone, tenant_id: tenant.id }
  return { ...shared.get(kind, id), ...own, id }
}

/** Whether parents have their portal, or one service of it: `feature` names its switch. */
export function offersParents(call: Pick<Call, 'shared' | 'store'>, school: string, feature?: string) {
  const config = configOf(call, school)
  return config.parent_app_enabled !== false && config[`parent_app_${feature}_enabled`] !== false
}

/** The application's name, colours and switches. */
export const config: Family = {
  actions: [
    {
      method: 'get',
      path: 'system/config',
      who: anybody,
      run: (call) => ({ data: configOf(call, schoolOfHost(call)?.id) }),
    },
    action({
      method: 'put',
      path: 'system/config',
      who: 'core.system.config.update',
      body: {
        ...texts('app_name', 'tagline', 'description', 'logo_url', 'favicon_url', 'footer_text'),
        tenant_id: is.id,
        timezone: is.oneOf('Asia/Jakarta', 'Asia/Makassar', 'Asia/Jayapura'),
      },
      otherFields: true,
      run: (call) => {
        const { shared, store, isPlatform, user } = call
        const { tenant_id, ...sent } = call.body
        const tenant = found(shared.get('tenant', (isPlatform && tenant_id) || user.tenant_id))
        // Only what differs is kept, so that a school still follows the platform in all else.
        const before = configOf(call, tenant.id)
        const changes = Object.entries(sent).filter(
          ([field, value]) => JSON.stringify(value) !== JSON.stringify(before[field]),
        )
        const records = store.of(tenant.id)
        records.put(kind, { ...records.get(kind, id), ...Object.fromEntries(changes), id })
        if (sent.timezone) shared.put('tenant', { ...tenant, timezone: sent.timezone })
        return { data: configOf(call, tenant.id), message: 'Pengaturan sistem berhasil disimpan.' }
      },
    }),
  ],
  seeds: {
    system: {
      [kind]: () => [
        {
          id,
          app_name: 'Kelvora',
          tagline: 'Sistem Informasi Presensi & Manajemen Sekolah',
          description: 'Satu aplikasi untuk seluruh kegiatan sekolah.',
          timezone: 'Asia/Jakarta',
          support_email: 'bantuan@kelvora.test',
          max_upload_mb: 10,
          session_timeout_minutes: 60,
          two_factor_enabled: false,
          parent_app_enabled: true,
        },
      ],
    },
  },
}
