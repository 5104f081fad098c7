import { createTenant } from '../access/registration.ts'
import { createUser, updateUser } from '../access/users.ts'
import { forbidden, found, PLATFORM, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { fieldsOf, paged } from '../engine/resource.ts'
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
function named({ id, isPlatform, records, shared, can }: Call, change?: string) {
  if (!isPlatform && id !== records.school) throw forbidden()
  if (change && !can(change)) throw forbidden()
  return found(shared.get('tenant', id))
}

/** What a school may not decide about itself. */
const platformFields = ['status', 'subdomain', 'domain', 'custom_domain', 'is_active']

function change(call: Call) {
  const tenant = named(call, 'core.system.config.update')
  const changes = Object.entries(fieldsOf(call.body)).filter(
    ([field]) => call.isSuperAdmin || !platformFields.includes(field),
  )
  const changed = { ...tenant, ...Object.fromEntries(changes) } as Doc
  call.shared.put('tenant', changed)
  call.announce('tenant_update', { id: tenant.id })
  return { data: asSeenFrom(call, changed), message: 'Data sekolah berhasil diperbarui.' }
}

/** The school profile names some fields otherwise than the school's record. */
function profile({ id, name, address, phone, kepala_sekolah, nip_kepala, ...tenant }: Doc, { records }: Call) {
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

const own = ({ shared, records }: Call) => found(shared.get('tenant', records.school))

export const tenants: Family = {
  actions: [
    { method: 'get', path: 'me/tenant', run: (call) => ({ data: asSeenFrom(call, own(call)) }) },
    { method: 'get', path: 'sekolah/me', run: (call) => ({ data: profile(own(call), call) }) },
    {
      method: 'put',
      path: 'sekolah/me',
      needs: ['core.sekolah.update.profile', 'academic.structures.update'],
      run: (call) => {
        const { nama, alamat, telepon, ...more } = fieldsOf(call.body)
        const names = Object.entries({ name: nama, address: alamat, phone: telepon })
        const renamed = Object.fromEntries(names.filter(([, value]) => value !== undefined))
        for (const field of platformFields) delete more[field]
        const tenant = { ...own(call), ...more, ...renamed } as Doc
        call.shared.put('tenant', tenant)
        return { data: profile(tenant, call), message: 'Profil sekolah berhasil disimpan.' }
      },
    },
    {
      method: 'get',
      path: 'tenants',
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
    {
      method: 'post',
      path: 'tenants',
      needs: PLATFORM,
      run: (call) => ({ data: createTenant(call, call.body), message: 'Sekolah berhasil ditambahkan.' }),
    },
    { method: 'get', path: 'tenants/:id', run: (call) => ({ data: listed(call, named(call)) }) },
    { method: 'put', path: 'tenants/:id', run: change },
    {
      method: 'delete',
      path: 'tenants/:id',
      needs: PLATFORM,
      run: (call) => {
        const { id, name } = named(call)
        if (id === 'system') throw forbidden()
        if (call.body.confirmationName !== name) throw new Refusal(422, 'Nama sekolah tidak cocok.')
        call.shared.remove('tenant', id)
        return { data: null, message: 'Sekolah berhasil dihapus.' }
      },
    },
    ...(['request-deletion', 'cancel-deletion'] as const).map((step) => ({
      method: 'post' as const,
      path: `tenants/:id/${step}`,
      run: (call: Call) => {
        const status = step === 'request-deletion' ? 'PENDING_DELETION' : 'ACTIVE'
        const tenant = { ...named(call, 'core.system.config.update'), status }
        call.shared.put('tenant', tenant)
        return { data: tenant }
      },
    })),
    {
      method: 'get',
      path: 'superadmin/tenants/:id',
      run: (call) => {
        if (!call.isPlatform) throw forbidden()
        const tenant = listed(call, named(call))
        return { data: { ...tenant, contact_email: tenant.email, contact_phone: tenant.phone } }
      },
    },
    {
      method: 'get',
      path: 'superadmin/tenants/:id/users',
      run: (call) => {
        if (!call.isPlatform) throw forbidden()
        return paged(call.query, call.store.of(named(call).id).find('user'))
      },
    },
    {
      method: 'post',
      path: 'superadmin/tenants/:id/users',
      needs: PLATFORM,
      run: (call) => createUser({ ...call, records: call.store.of(named(call).id) }),
    },
    {
      method: 'put',
      path: 'superadmin/tenants/:id/users/:user',
      needs: PLATFORM,
      run: (call) => {
        const records = call.store.of(named(call).id)
        return updateUser({ ...call, records, id: text(call.params.user) })
      },
    },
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
