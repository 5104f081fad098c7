import { createTenant } from '../access/registration.ts'
import { createUser, updateUser, userFields } from '../access/users.ts'
import { platformStaff, signedIn, staff, superAdmin } from '../engine/access.ts'
import { action, forbidden, found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { paged } from '../engine/resource.ts'
import type { Doc } from '../engine/store.ts'
import { lessonHours } from '../seed/bells.ts'

/**
 * A school as its own people see it. Its public address would send a browser that reached the practice school by a
 * number in the local network to a host that does not exist.
 */
export function asSeenFrom({ host }: Pick<Call, 'host'>, tenant: unknown) {
  if (!tenant || /^(localhost|127\.0\.0\.1)$/.test(host.name)) return tenant ?? null
  return { ...tenant, subdomain: null, domain: null, custom_domain: null }
}

const listed = ({ store }: Call, tenant: Doc): Doc => ({
  ...tenant,
  user_count: store.of(tenant.id).find('user').length,
})

/** The one school that its administrator may see and change; any for the platform's people. */
function named({ id, isPlatform, records, shared }: Call) {
  if (!isPlatform && id !== records.school) throw forbidden()
  return found(shared.get('tenant', id))
}

/** A school's record also keeps the settings of many screens, which come as other fields. */
const tenantFields = {
  ...texts(
    'name',
    'npsn',
    'jenjang',
    'durasi_smk',
    'kurikulum',
    'absensi_mode',
    'timezone',
    'kepala_sekolah',
    'nip_kepala',
  ),
  ...texts('address', 'kota', 'kode_pos', 'phone', 'email', 'website', 'logo_url', 'logo_daerah_url'),
  ...texts(
    'nama_dinas_atas',
    'nama_dinas_bawah',
    'nama_cabang_dinas',
    'status',
    'subdomain',
    'domain',
    'custom_domain',
  ),
  hari_sekolah: is.list(is.text),
  toleransi_kbm_guru_inval_menit: is.number,
}

/** What a school may not decide about itself. */
const platformFields = ['status', 'subdomain', 'domain', 'custom_domain', 'is_active']
const right = 'core.system.config.update'

function change(call: Call) {
  const tenant = named(call)
  const changes = Object.entries(call.body).filter(([field]) => call.isSuperAdmin || !platformFields.includes(field))
  // The curriculum office sets the lesson hours, and nothing else.
  if (!call.can(right) && changes.some(([field]) => field !== 'shift_jam_pelajaran')) throw forbidden()
  const changed = { ...tenant, ...Object.fromEntries(changes) } as Doc
  call.shared.put('tenant', changed)
  call.announce('tenant_update', { id: tenant.id })
  return { data: asSeenFrom(call, changed), message: 'Data sekolah berhasil diperbarui.' }
}

/** The school profile names some fields otherwise than the school's record. */
export function profile({ id, name, address, phone, kepala_sekolah, nip_kepala, ...tenant }: Doc, { records }: Call) {
  const post = records.find('academic/struktur-organisasi', { kode: 'KEPALA_SEKOLAH' })[0]
  const holder = records.find('academic/struktur-anggota', { struktur_id: post?.id })[0]
  const head = records.get('academic/guru', holder?.guru_id)
  return {
    ...tenant,
    id,
    nama: name,
    alamat: address,
    telepon: phone,
    kepala_sekolah: head?.nama_guru ?? kepala_sekolah ?? null,
    nip_kepala: head?.nip ?? nip_kepala ?? null,
  }
}

const ownSchool = ({ shared, records }: Call) => found(shared.get('tenant', records.school))

export const tenants: Family = {
  actions: [
    { method: 'get', path: 'me/tenant', who: signedIn, run: (call) => ({ data: asSeenFrom(call, ownSchool(call)) }) },
    { method: 'get', path: 'sekolah/me', who: signedIn, run: (call) => ({ data: profile(ownSchool(call), call) }) },
    action({
      method: 'put',
      path: 'sekolah/me',
      who: ['core.sekolah.update.profile', 'academic.structures.update'],
      body: { ...tenantFields, ...texts('nama', 'alamat', 'telepon') },
      otherFields: true,
      run: (call) => {
        const { nama, alamat, telepon, ...more } = call.body
        const names = Object.entries({ name: nama, address: alamat, phone: telepon })
        const renamed = Object.fromEntries(names.filter(([, value]) => value !== undefined))
        for (const field of platformFields) Reflect.deleteProperty(more, field)
        const tenant = { ...ownSchool(call), ...more, ...renamed } as Doc
        call.shared.put('tenant', tenant)
        return { data: profile(tenant, call), message: 'Profil sekolah berhasil disimpan.' }
      },
    }),
    {
      method: 'get',
      path: 'tenants',
      who: staff,
      run: (call) => {
        const { shared, isPlatform, records, query } = call
        const wanted = (query.search ?? '').toLowerCase()
        const rows = shared
          .find('tenant')
          .filter(({ id }) => id !== 'system' && (isPlatform || id === records.school))
          .filter(({ name, subdomain }) => `${text(name)} ${text(subdomain)}`.toLowerCase().includes(wanted))
        return paged(query, rows, (tenant) => listed(call, tenant))
      },
    },
    action({
      method: 'post',
      path: 'tenants',
      who: superAdmin,
      body: tenantFields,
      otherFields: true,
      run: (call) => ({ data: createTenant(call, call.body), message: 'Sekolah berhasil ditambahkan.' }),
    }),
    { method: 'get', path: 'tenants/:id', who: signedIn, run: (call) => ({ data: listed(call, named(call)) }) },
    action({
      method: 'put',
      path: 'tenants/:id',
      who: [right, 'curriculum.manage'],
      body: tenantFields,
      otherFields: true,
      run: change,
    }),
    action({
      method: 'delete',
      path: 'tenants/:id',
      who: superAdmin,
      body: texts('confirmationName'),
      run: (call) => {
        const { id, name } = named(call)
        if (id === 'system') throw forbidden()
        if (call.body.confirmationName !== name) throw new Refusal(422, 'Nama sekolah tidak cocok.')
        call.shared.remove('tenant', id)
        return { data: null, message: 'Sekolah berhasil dihapus.' }
      },
    }),
    ...(['request-deletion', 'cancel-deletion'] as const).map((step) => ({
      method: 'post' as const,
      path: `tenants/:id/${step}`,
      who: right,
      run: (call: Call) => {
        const status = step === 'request-deletion' ? 'PENDING_DELETION' : 'ACTIVE'
        const tenant = { ...named(call), status }
        call.shared.put('tenant', tenant)
        return { data: tenant }
      },
    })),
    {
      method: 'get',
      path: 'superadmin/tenants/:id',
      who: platformStaff,
      run: (call) => {
        const tenant = listed(call, named(call))
        return { data: { ...tenant, contact_email: tenant.email, contact_phone: tenant.phone } }
      },
    },
    {
      method: 'get',
      path: 'superadmin/tenants/:id/users',
      who: platformStaff,
      run: (call) => paged(call.query, call.store.of(named(call).id).find('user')),
    },
    action({
      method: 'post',
      path: 'superadmin/tenants/:id/users',
      who: superAdmin,
      body: userFields,
      run: (call) => createUser({ ...call, records: call.store.of(named(call).id) }),
    }),
    action({
      method: 'put',
      path: 'superadmin/tenants/:id/users/:user',
      who: superAdmin,
      body: userFields,
      run: (call) => {
        const records = call.store.of(named(call).id)
        return updateUser({ ...call, records, id: text(call.params.user) })
      },
    }),
  ],
  seeds: {
    system: {
      tenant: () => [
        { id: 'system', name: 'Kelvora', timezone: 'Asia/Jakarta', status: 'ACTIVE' },
        { ...cakrawala, shift_jam_pelajaran: lessonHours() },
        samudra,
      ],
    },
  },
}

const cakrawala = {
  id: 'cakrawala',
  name: 'SMK Negeri 7 Cakrawala Bandung',
  npsn: '20219345',
  jenjang: 'SMK',
  durasi_smk: '3_TAHUN',
  has_4_tahun_jurusan: false,
  kurikulum: 'MERDEKA',
  absensi_mode: 'MULTI_SESI',
  allow_attendance_staging_backfill: true,
  timezone: 'Asia/Jakarta',
  status: 'ACTIVE',
  subdomain: 'cakrawala',
  domain: 'cakrawala',
  custom_domain: null,
  address: 'Jl. Raya Cibiru No. 107, Cipadung Kulon, Panyileukan, Kota Bandung 40614',
  kota: 'Bandung',
  kode_pos: '40614',
  phone: '(022) 7800107',
  email: 'info@smkn7cakrawala.sch.id',
  website: 'www.smkn7cakrawala.sch.id',
  logo_url: '/kelvora-storage/logo/cakrawala.png',
  logo_daerah_url: '/kelvora-storage/logo/daerah.png',
  nama_dinas_atas: 'PEMERINTAH DAERAH PROVINSI JAWA BARAT',
  nama_dinas_bawah: 'DINAS PENDIDIKAN',
  nama_cabang_dinas: 'CABANG DINAS PENDIDIKAN WILAYAH VII',
  toleransi_kbm_guru_inval_menit: 10,
  hari_sekolah: ['SENIN', 'SELASA', 'RABU', 'KAMIS', 'JUMAT'],
}

/** Another school, in another zone, that must never be seen from the first. */
const samudra = {
  id: 'samudra',
  name: 'SMP Samudra',
  npsn: '60301122',
  jenjang: 'SMP',
  kurikulum: 'MERDEKA',
  absensi_mode: 'SIMPLE',
  timezone: 'Asia/Jayapura',
  status: 'ACTIVE',
  subdomain: 'samudra',
  domain: 'samudra',
  custom_domain: null,
  address: 'Jl. Pasifik Permai No. 3, Jayapura',
  kota: 'Jayapura',
  logo_url: '/kelvora-storage/logo/samudra.png',
}
