import type { Family } from '../engine/action.ts'
import { fieldsOf } from '../engine/resource.ts'

const kind = 'setting'
const id = 'system-config'

/** The platform's name, colours and switches. The time zone is that of the school whose host asks. */
export const config: Family = {
  actions: [
    {
      method: 'get',
      path: 'system/config',
      open: true,
      run: ({ shared, records, host }) => {
        const here = shared.find('tenant', { subdomain: host.school })[0] ?? shared.get('tenant', records.school)
        return { data: { ...shared.get(kind, id), ...(here && { timezone: here.timezone }) } }
      },
    },
    {
      method: 'put',
      path: 'system/config',
      needs: 'platform',
      run: ({ shared, body }) => {
        const changed = { ...shared.get(kind, id), ...fieldsOf(body), id }
        shared.put(kind, changed)
        return { data: changed, message: 'Pengaturan sistem berhasil disimpan.' }
      },
    },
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
