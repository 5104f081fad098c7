import { anybody, superAdmin } from '../engine/access.ts'
import { action, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'

const kind = 'setting'
const id = 'system-config'

/** The platform's name, colours and switches. The time zone is that of the school whose host asks. */
export const config: Family = {
  actions: [
    {
      method: 'get',
      path: 'system/config',
      who: anybody,
      run: ({ shared, records, host }) => {
        const here = shared.find('tenant', { subdomain: host.school })[0] ?? shared.get('tenant', records.school)
        return { data: { ...shared.get(kind, id), ...(here && { timezone: here.timezone }) } }
      },
    },
    action({
      method: 'put',
      path: 'system/config',
      who: superAdmin,
      body: {
        ...texts('app_name', 'tagline', 'description', 'timezone', 'logo_url', 'favicon_url', 'footer_text'),
        max_upload_mb: is.number,
        session_timeout_minutes: is.number,
      },
      otherFields: true,
      run: ({ shared, body }) => {
        const changed = { ...shared.get(kind, id), ...body, id }
        shared.put(kind, changed)
        return { data: changed, message: 'Pengaturan sistem berhasil disimpan.' }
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
