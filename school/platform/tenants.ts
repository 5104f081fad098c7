/*
 * Serves and changes the records of the schools, which lie in the shared store, while each
 * school's users and other data lie in a store of its own. Most routes first find the school, by
 * the caller's own records or by the id in the path, and refuse an id that the caller may not
 * reach. Changes are then checked field by field, merged over the stored record and put back
 * whole. Deletion goes either at once through the platform or by a request that expires later,
 * when the platform lists its schools.
 */
import { isDeepStrictEqual } from 'node:util'

import type { LetterheadRecord } from '../../src/print/letterhead/rules.ts'
import { createTenant, freeHost, freeSubdomain } from '../access/registration.ts'
import { createUser, updateUser, userFields } from '../access/users.ts'
import { holdersOf, may, platformStaff, signedIn, staff, superAdmin } from '../engine/access.ts'
import { action, forbidden, found, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { addDays, today } from '../engine/clock.ts'
import { only, paged } from '../engine/resource.ts'
import type { Doc } from '../engine/store.ts'
import { keepFormerHours } from '../schedule/hours.ts'
import { lessonHours } from '../seed/bells.ts'
import { principalOf } from './principal.ts'
import { closeSchool, platformFields } from './schoolData.ts'

/**
 * A school as its own people see it. Its public address would send a browser that reached the practice school by a
 * number in the local network to a host that does not exist.
 */
export function asSeenFrom({ host }: Pick<Call, 'host'>, tenant: unknown) {
  if (!tenant || /^(localhost|127\.0\.0\.1)$/.test(host.name)) return tenant ?? null
  return { ...tenant, subdomain: null, domain: null, custom_domain: null }
}

/**
 * The count is taken from the school's own store at each call and is not part of the stored
 * record, so it must not be written back with it.
 */
const listed = ({ store }: Call, tenant: Doc): Doc => ({
  ...tenant,
  user_count: store.of(tenant.id).find('user').length,
})

/** The one school that its administrator may see and change; any for the platform's people. */
function named({ id, isPlatform, records, shared }: Call) {
  // The refusal comes before the lookup, so a school's administrator gets the same answer for
  // another school's id whether or not that school exists.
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
  ...texts('jam_masuk_default', 'jam_pulang_default', 'jam_masuk_guru_default', 'jam_pulang_guru_default'),
  toleransi_keterlambatan_menit: is.number,
  toleransi_keterlambatan_guru_menit: is.number,
  toleransi_kbm_siswa_menit: is.number,
  toleransi_kbm_guru_inval_menit: is.number,
  allow_manual_hadir_gate: is.flag,
  allow_attendance_staging_backfill: is.flag,
}

const right = 'core.system.config.update'
const ruleMakers = holdersOf('KEPALA_SEKOLAH', 'KURIKULUM', 'KESISWAAN')
/**
 * The first two alternatives are prefixes, so jam_masuk_guru_default and toleransi_kbm_siswa_menit
 * both match. The last two end in a dollar sign and match just those names. A new field that
 * starts with one of the prefixes falls under the leaders' right by its name alone.
 */
const isAttendanceRule = (field: string) =>
  /^(jam_(masuk|pulang)_|toleransi_|hari_sekolah$|allow_manual_hadir_gate$)/.test(field)

/** Besides administrators, the curriculum office sets the lesson hours, and the leaders the rules of attendance. */
function mayChange(call: Call, tenant: Doc, [field, value]: [string, unknown]) {
  // The order of the tests matters: an administrator passes for every field, and the two special
  // fields are settled before the general rule, which would refuse them both even to those who may
  // send them.
  if (call.can(right)) return true
  if (field === 'shift_jam_pelajaran') return call.can('curriculum.manage')
  // Their form sends this switch along, but only an administrator turns it.
  if (field === 'allow_attendance_staging_backfill') return value === !!tenant[field]
  // Whatever is left needs both an attendance field and a caller among the rule makers; a name or
  // an address from them is refused.
  return isAttendanceRule(field) && may(ruleMakers, call)
}

/** What follows from the fields that only the platform sets. */
function checkedByPlatform(call: Call, tenant: Doc, changes: Record<string, unknown>) {
  // A form that sends the stored value back unchanged does not count as new, so the host checks
  // and the reset of the deletion date are skipped for it.
  const isNew = (field: string) => field in changes && changes[field] !== tenant[field]
  // Either false or the value that freeSubdomain returns. Spreading false adds nothing, so an
  // untouched subdomain leaves domain alone as well, while a new one sets both fields to the same
  // value.
  const subdomain = isNew('subdomain') && freeSubdomain(call, changes.subdomain)
  return {
    ...(subdomain && { subdomain, domain: subdomain }),
    ...(isNew('custom_domain') && { custom_domain: freeHost(call, changes.custom_domain) }),
    ...(isNew('status') && { deletion_requested_at: null }),
  }
}

function change(call: Call) {
  const tenant = named(call)
  // Fields that belong to the platform are dropped silently for anyone but the super admin, so a
  // form that sends the whole record along is not refused because of them.
  const sent = Object.entries(call.body).filter(([field]) => call.isSuperAdmin || !platformFields.includes(field))
  // One field that the caller may not change refuses the whole request, and nothing is stored.
  if (!sent.every((entry) => mayChange(call, tenant, entry))) throw forbidden()
  const changes = Object.fromEntries(sent)
  // Checked only when a name was sent; a partial change without one keeps the stored name.
  if ('name' in changes && !text(changes.name).trim()) throw new Refusal(422, 'Nama sekolah wajib diisi.')
  // The later spread wins: sent values cover the stored ones, and the checked values cover the raw
  // subdomain, custom domain and deletion date. Moving the last spread forward would store the
  // host names as they were typed.
  const changed = { ...tenant, ...changes, ...checkedByPlatform(call, tenant, changes) } as Doc
  // The lesson hours and school days are structures that arrive as new objects in each request, so
  // a plain comparison would report a change every time.
  const isKept = (field: string) => isDeepStrictEqual(changed[field], tenant[field])
  // Must come before the put below, while the stored record still holds the hours and days that
  // are about to be replaced.
  if (!['shift_jam_pelajaran', 'hari_sekolah'].every(isKept)) keepFormerHours(call.store.of(tenant.id))
  call.shared.put('tenant', changed)
  call.announce('tenant_update', { id: tenant.id })
  return { data: asSeenFrom(call, changed), message: 'Data sekolah berhasil diperbarui.' }
}

/**
 * A list of permitted fields, split at any run of spaces or line breaks. A field added to the
 * school's record stays hidden from visitors until it is named here.
 */
const letterhead = `name jenjang address phone email website kota logo_url logo_daerah_url print_header_lines
  nama_dinas_atas nama_dinas_bawah nama_cabang_dinas`.split(/\s+/)

/** What visitors without a session are told for the head of a school's paper. */
export const letterheadOf = (tenant: Doc) => only(tenant, letterhead) as LetterheadRecord

/** The school profile names some fields otherwise than the school's record. */
export function profile({ id, name, address, phone, kepala_sekolah, nip_kepala, ...tenant }: Doc, { records }: Call) {
  // The head's name and number are taken from what principalOf returns, with the two stored fields
  // passed in, so the profile can differ from the raw record.
  const head = principalOf(records, { id, kepala_sekolah, nip_kepala })
  return {
    ...tenant,
    id,
    nama: name,
    alamat: address,
    telepon: phone,
    kepala_sekolah: head.nama,
    nip_kepala: head.nip,
  }
}

const ownSchool = ({ shared, records }: Call) => found(shared.get('tenant', records.school))

/** A request for deletion is carried out after thirty days, when the platform next looks at its schools. */
function closeExpired({ shared, store }: Call) {
  // 720 hours are the thirty days. A request made twelve days ago stays untouched, and so does one
  // whose date cannot be parsed, because a comparison with NaN is false.
  for (const { id, deletion_requested_at } of shared.find('tenant', { status: 'PENDING_DELETION' })) {
    if (Date.parse(text(deletion_requested_at)) + 720 * 3_600_000 < Date.now()) closeSchool(store, id)
  }
}

/** How many schools came in each of the last months. */
function growth({ shared, query }: Call) {
  // A missing, zero or unreadable limit gives twelve months, and more than 36 is cut to 36. A
  // negative one gives an empty list.
  const count = Math.min(Number(query.limit) || 12, 36)
  const [year, month] = today().split('-').map(Number) as [number, number]
  const points = Array.from({ length: count }, (_, place) => {
    // The month from today counts from one but Date.UTC counts from zero, so the last place falls
    // on the current month. In March with twelve points, the first place gives 3 - 12 + 0 = -9,
    // which is April of the year before, and the last gives 2, which is March.
    const first = new Date(Date.UTC(year, month - count + place))
    const came = shared
      .find('tenant')
      .filter(({ created_at }) => text(created_at).startsWith(first.toISOString().slice(0, 7)))
    // Without the UTC zone, a server west of Greenwich would label the first of a month with the
    // month before.
    const label = first.toLocaleDateString('id-ID', { month: 'short', year: '2-digit', timeZone: 'UTC' })
    return { month: label, registrations: came.length }
  })
  return { data: { data: points } }
}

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
        // Names that were not sent are left out; as undefined they would cover the stored name,
        // address or phone in the merge below.
        const renamed = Object.fromEntries(names.filter(([, value]) => value !== undefined))
        // Here the platform's fields are dropped for every caller, the super admin included.
        for (const field of platformFields) Reflect.deleteProperty(more, field)
        const changes = { ...more, ...renamed }
        // The curriculum office keeps its decree's template here, and nothing else.
        const isTemplate = Object.keys(changes).every((field) => field === 'sk_wali_kelas_template')
        // Tested after the names are translated and the platform's fields removed, so a request
        // with nothing left passes as well and stores the record as it was.
        if (!isTemplate && !call.can('core.sekolah.update.profile')) throw forbidden()
        const tenant = { ...ownSchool(call), ...changes } as Doc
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
        // Runs before the rows are read, so that schools whose time has run out are closed before
        // the list is made.
        if (isPlatform) closeExpired(call)
        // Without a search this is the empty string, which every name contains, so all rows stay.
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
      who: [right, 'curriculum.manage', ruleMakers],
      body: tenantFields,
      otherFields: true,
      run: change,
    }),
    action({
      method: 'delete',
      path: 'tenants/:id',
      who: superAdmin,
      body: { confirmationName: is.text, force: is.flag },
      run: (call) => {
        const { id, name } = named(call)
        if (id === 'system') throw forbidden()
        // The name must match exactly, capitals and spaces included, before the school is closed
        // at once, without the thirty days.
        if (call.body.confirmationName !== name) throw new Refusal(422, 'Nama sekolah tidak cocok.')
        closeSchool(call.store, id)
        return { data: null, message: 'Sekolah berhasil dihapus.' }
      },
    }),
    ...(['request-deletion', 'cancel-deletion'] as const).map((step) => ({
      method: 'post' as const,
      path: `tenants/:id/${step}`,
      who: right,
      // Both steps share this handler and differ only in the status and date they write. Asking
      // again while a request is pending sets a new date, so the thirty days start over.
      run: (call: Call) => {
        if (call.id === 'system') throw forbidden()
        const tenant =
          step === 'request-deletion'
            ? { ...named(call), status: 'PENDING_DELETION', deletion_requested_at: new Date().toISOString() }
            : { ...named(call), status: 'ACTIVE', deletion_requested_at: null }
        call.shared.put('tenant', tenant)
        return { data: tenant }
      },
    })),
    { method: 'get', path: 'dashboard/recent-tenant-registrations', who: platformStaff, run: growth },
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
      // The caller's records are replaced by those of the school in the path; otherwise the new
      // user would be created among the records the caller came with.
      run: (call) => createUser({ ...call, records: call.store.of(named(call).id) }),
    }),
    action({
      method: 'put',
      path: 'superadmin/tenants/:id/users/:user',
      who: superAdmin,
      body: userFields,
      run: (call) => {
        const records = call.store.of(named(call).id)
        // In this path id names the school, so the user's id has to take its place before the call
        // is handed on.
        return updateUser({ ...call, records, id: text(call.params.user) })
      },
    }),
  ],
  seeds: {
    system: {
      // The schools used here are constants declared further down. They can be read because this
      // function runs only after the whole module has been evaluated.
      tenant: () => [
        { id: 'system', name: 'Kelvora', timezone: 'Asia/Jakarta', status: 'ACTIVE' },
        { ...cakrawala, shift_jam_pelajaran: lessonHours(), created_at: addDays(today(), -300) },
        { ...samudra, created_at: addDays(today(), -150) },
        ...idleSchools(),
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
  nama_dinas_atas: 'PEMERINTAH KOTA JAYAPURA',
  nama_dinas_bawah: 'DINAS PENDIDIKAN DAN KEBUDAYAAN',
  nama_cabang_dinas: 'BIDANG PEMBINAAN SMP',
  hari_sekolah: cakrawala.hari_sekolah,
  logo_url: '/kelvora-storage/logo/samudra.png',
}

/** Two schools without records: one is suspended, the other has asked to be deleted. */
const idleSchools = () =>
  [
    {
      id: 'kencana',
      name: 'SMA Kencana Nusa',
      jenjang: 'SMA',
      status: 'SUSPENDED',
      created_at: addDays(today(), -150),
    },
    {
      id: 'pelita',
      name: 'MTs Pelita Hati',
      jenjang: 'MTs',
      status: 'PENDING_DELETION',
      created_at: addDays(today(), -60),
      deletion_requested_at: `${addDays(today(), -12)}T03:00:00.000Z`,
    },
  ].map((school) => ({
    ...school,
    subdomain: school.id,
    domain: school.id,
    absensi_mode: 'SIMPLE',
    timezone: 'Asia/Jakarta',
  }))
