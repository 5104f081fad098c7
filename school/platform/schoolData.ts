// All that a school has, taken as a whole. No kind is listed to be included: what a domain adds is covered by itself.
import { keepPosts, postsOfSchool } from '../academic/posts.ts'
import { Refusal, text } from '../engine/action.ts'
import { freeze, type Doc, type Kind, type Records, type Store } from '../engine/store.ts'
import type { Bundle } from './bundle.ts'

/** What a school may not decide about itself. */
export const platformFields = [
  'status',
  'subdomain',
  'domain',
  'custom_domain',
  'is_active',
  'deletion_requested_at',
  'created_at',
]

/** Who a school is, as its letterhead and its portal tell. */
const identity = [
  'name',
  'npsn',
  'address',
  'kota',
  'kode_pos',
  'phone',
  'email',
  'website',
  'logo_url',
  'logo_daerah_url',
  'kepala_sekolah',
  'nip_kepala',
  'nama_dinas_atas',
  'nama_dinas_bawah',
  'nama_cabang_dinas',
  'print_header_lines',
]

export const settingsOf = (tenant: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(tenant).filter(([field]) => field !== 'id' && !platformFields.includes(field)))

const isFiles = (kind: string) => kind === 'berkas' || kind.endsWith('/files')
const isHistory = (kind: string) => /^(log$|hubin\/absensi$|attendance\/(?!devices|wajah|anggota))/.test(kind)
/** Files that are shown without a sign-in lie with the platform. Records name them by their random ids. */
const openFiles: string[] = ['upload', 'hubin/foto'] satisfies Kind[]

/** Anybody can write a bundle. It brings no page or script onto the platform's address. */
const isUpload = ({ type }: Doc) => /^(image\/(png|jpeg|webp)|application\/pdf)$/.test(text(type))

/** The platform's own backup holds its presets and accounts: nothing of a school's, and no key of this server. */
function isBackedUp(school: string, kind: string) {
  if (kind === 'support/tickets' || kind.startsWith('server/')) return false
  return school !== 'system' || !['tenant', 'session', 'ticket', ...openFiles].includes(kind)
}
const isBaseline = (kind: string, row: Doc) => !row.school && (kind !== 'setting' || row.id === 'system-config')

export type Contents = { includeDatabase?: boolean; includeAttendance?: boolean; includeMedia?: boolean }

const rowsOf = (store: Store, school: string) =>
  store
    .kindsOf(school)
    .filter((kind) => isBackedUp(school, kind))
    .map((kind): [string, Doc[]] => [
      kind,
      store
        .of(school)
        .find(kind)
        .filter((row) => school !== 'system' || isBaseline(kind, row)),
    ])
    .filter(([, rows]) => rows.length)

/** Tells the open files that these records name. */
function namedIn(tenant: Doc, kinds: [string, Doc[]][]) {
  const ids = new Set<string>()
  for (const row of [tenant, ...kinds.flatMap(([kind, rows]) => (isFiles(kind) ? [] : rows))]) {
    for (const id of JSON.stringify(row).match(/[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}/g) ?? []) ids.add(id)
  }
  return (file: Doc) => ids.has(file.id.slice(0, 36))
}

export function gather(store: Store, school: string, contents: Contents = {}): Bundle {
  const { includeDatabase = true, includeAttendance = true, includeMedia = true } = contents
  const shared = store.of('system')
  const tenant = shared.get('tenant', school)
  if (!tenant) throw new Refusal(404, 'Sekolah tidak ditemukan.')
  const all = rowsOf(store, school).filter(([kind]) => includeAttendance || !isHistory(kind))
  const records = all.filter(([kind]) => !isFiles(kind))
  const media = () => {
    const isNamed = namedIn(tenant, all)
    const used = openFiles.map((kind) => [kind, shared.find(kind as Kind).filter(isNamed)])
    return Object.fromEntries([...all.filter(([kind]) => isFiles(kind)), ...used])
  }
  return { tenant, records: includeDatabase ? Object.fromEntries(records) : {}, media: includeMedia ? media() : {} }
}

/** Adds what the school lacks. A record that it has already stays as it is. */
export function restoreInto(store: Store, school: string, bundle: Bundle, mode = 'AUTO') {
  const shared = store.of('system')
  const tenant = shared.get('tenant', school)
  if (!tenant) throw new Refusal(404, 'Sekolah tujuan tidak ditemukan.')
  if ((school === 'system') !== (bundle.tenant.id === 'system')) {
    throw new Refusal(422, 'Cadangan platform dan cadangan sekolah tidak dapat saling dipulihkan.')
  }
  const records = store.of(school)
  const result = { restored_records: 0, restored_media: 0, skipped: 0 }
  function add(to: Records, kind: string, row: Doc | undefined, counted: keyof typeof result) {
    const now = row && store.renewed(kind, row)
    const isNew = now && !to.get(now.kind, now.doc.id)
    // Nobody else holds a bundle's rows, and a second copy of them all would cost more than the rest of the restore.
    if (isNew) to.put(now.kind, freeze(now.doc))
    result[isNew ? counted : 'skipped'] += 1
  }
  const fitting = (kinds: Bundle['records']) => Object.entries(kinds).filter(([kind]) => isBackedUp(school, kind))

  if (mode !== 'MEDIA_ONLY') {
    const brought = Object.entries(settingsOf(bundle.tenant))
    const isOwn = bundle.tenant.id === school
    const settings = brought.filter(([field]) => isOwn || !identity.includes(field))
    shared.put('tenant', { ...Object.fromEntries(settings), ...tenant })
    makeRoomForPosts(records, bundle.records['academic/struktur-organisasi'] ?? [])
    makeRoomForYears(store, school, bundle.records)
    const running = runningPeriods(records)
    const ownLogin = loginsFor(store, tenant)
    // A password comes only with its account: an older one must not open an account that is here already.
    const present = new Set(records.find('user').map(({ id }) => id))
    const here = accountsHere(records, bundle.records.user ?? [])
    for (const [kind, rows] of fitting(bundle.records)) {
      for (const row of rows) {
        const isKnown = kind === 'login' && (present.has(row.id) || here.has(row.id))
        const isLeftOut = (school === 'system' && !isBaseline(kind, row)) || isKnown
        const owner = here.get(row.user_id)
        const own = kind === 'user' ? ownLogin(row) : owner ? { ...row, user_id: owner } : row
        add(records, kind, isLeftOut ? undefined : own, 'restored_records')
      }
    }
    letOneRun(records, running)
  }
  if (mode !== 'DATABASE_ONLY') {
    for (const [kind, rows] of Object.entries(bundle.media)) {
      for (const row of rows) {
        if (openFiles.includes(kind))
          add(shared, kind, isUpload(row) ? { ...row, school } : undefined, 'restored_media')
        else if (isFiles(kind)) add(records, kind, row, 'restored_media')
      }
    }
  }
  return result
}

/** An e-mail address signs in at one school only: `admin@x.id` of a copy becomes `admin+subdomain@x.id`. */
function loginsFor(store: Store, tenant: Doc) {
  const others = store
    .of('system')
    .find('tenant')
    .filter(({ id }) => id !== tenant.id)
  const taken = new Set(others.flatMap(({ id }) => store.of(id).find('user')).map(({ email }) => email))
  return (user: Doc) => {
    const email = taken.has(user.email) ? text(user.email).replace('@', `+${text(tenant.subdomain)}@`) : user.email
    return email && store.of(tenant.id).find('user', { email }).length ? undefined : { ...user, email }
  }
}

/**
 * Somebody who has registered anew, with the address of an account in the backup, is the person whom that one belonged
 * to: record and posts come to the account that is here.
 */
function accountsHere(records: Records, coming: Doc[]) {
  const isSomebody = (user_id: string) =>
    (['academic/guru', 'academic/siswa'] as const).some((kind) => records.find(kind, { user_id }).length > 0)
  return new Map<unknown, string>(
    coming.flatMap(({ id, email }) => {
      const [here] = email ? records.find('user', { email }) : []
      return here && here.id !== id && !isSomebody(here.id) ? [[id, here.id] as const] : []
    }),
  )
}

/** A new school opens with vacant posts. They give way to those of the backup, which have the holders. */
function makeRoomForPosts(records: Records, coming: Doc[]) {
  for (const { id, kode } of postsOfSchool(records.school)) {
    const isReplaced = coming.some((post) => post.kode === kode && post.id !== id)
    const isVacant = !records.find('academic/struktur-anggota', { struktur_id: id }).length
    if (isReplaced && isVacant) records.remove('academic/struktur-organisasi', id)
  }
}

const years = 'academic/tahun-pelajaran'
const semesters = 'academic/semester'

/**
 * So does a school year that both have, as long as nobody is registered in the new school's own. What was planned for it
 * and its semesters goes on.
 */
function makeRoomForYears(
  store: Store,
  school: string,
  { [years]: comingYears = [], [semesters]: coming = [] }: Bundle['records'],
) {
  const records = store.of(school)
  const heirs = new Map<unknown, string>()
  for (const { id: tahun_pelajaran_id, tahun } of records.find(years)) {
    const same = comingYears.find((year) => year.tahun === tahun && year.id !== tahun_pelajaran_id)
    if (!same || records.find('academic/siswa-akademik', { tahun_pelajaran_id }).length) continue
    heirs.set(tahun_pelajaran_id, same.id)
    records.remove(years, tahun_pelajaran_id)
    for (const { id, nama_semester } of records.find(semesters, { tahun_pelajaran_id })) {
      const its = coming.find((one) => one.tahun_pelajaran_id === same.id && one.nama_semester === nama_semester)
      if (!its) continue
      heirs.set(id, its.id)
      records.remove(semesters, id)
    }
  }
  if (!heirs.size) return
  for (const kind of store.kindsOf(school)) {
    for (const row of records.find(kind) as Doc[]) {
      // Some are kept under the id of their year.
      const moved = ['id', 'tahun_pelajaran_id', 'semester_id'].filter((field) => heirs.has(row[field]))
      if (!moved.length) continue
      if (moved[0] === 'id') records.remove(kind, row.id)
      records.put(kind, { ...row, ...Object.fromEntries(moved.map((field) => [field, heirs.get(row[field])])) })
    }
  }
}

const runningPeriods = (records: Records) =>
  new Set([years, semesters].flatMap((kind) => records.find(kind as Kind, { is_active: true })).map(({ id }) => id))

/** One year and one of its semesters run: the school's own, or those of the backup while nobody is registered in them. */
function letOneRun(records: Records, own: Set<string>) {
  const hasStudents = (year: Doc) => records.find('academic/siswa-akademik', { tahun_pelajaran_id: year.id }).length > 0
  const running = records.find(years, { is_active: true })
  const year = running.find((one) => own.has(one.id) && hasStudents(one)) ?? running.find(hasStudents) ?? running[0]
  if (!year) return
  for (const one of running) if (one !== year) records.put(years, { ...one, is_active: false })

  const ofYear = records.find(semesters, { is_active: true, tahun_pelajaran_id: year.id })
  const semester = ofYear.find(({ id }) => own.has(id)) ?? ofYear[0]
  for (const one of records.find(semesters, { is_active: true }))
    if (one !== semester) records.put(semesters, { ...one, is_active: false })
}

/** What the platform keeps for a school names it in `school`. */
function forget(store: Store, school: string, isKept: (kind: Kind) => boolean = () => false) {
  const shared = store.of('system')
  for (const kind of store.kindsOf('system')) {
    if (isKept(kind) || openFiles.includes(kind)) continue
    for (const { id } of shared.find(kind, { school })) shared.remove(kind, id)
  }
  releaseFiles(store, school)
}

/** A copy of a school shows the same open files. Each passes to a school that still names it, or goes. */
function releaseFiles(store: Store, school: string) {
  const shared = store.of('system')
  const files = (openFiles as Kind[]).flatMap((kind) =>
    shared.find(kind, { school }).map((file) => ({ kind, file: file as Doc })),
  )
  if (!files.length) return
  const heirs = shared
    .find('tenant')
    .map((tenant) => ({ id: tenant.id, names: namedIn(tenant, rowsOf(store, tenant.id)) }))
  for (const { kind, file } of files) {
    const heir = heirs.find(({ names }) => names(file))
    if (heir) shared.put(kind, { ...file, school: heir.id })
    else shared.remove(kind, file.id)
  }
}

/** Leaves a school as on its first day, with its settings and this one account. */
export function purgeSchool(store: Store, school: string, user: string) {
  const records = store.of(school)
  const kept = (['user', 'login', 'role', 'setting', 'support/tickets'] as Kind[]).map(
    (kind) => [kind, records.find(kind, kind === 'user' || kind === 'login' ? { id: user } : {})] as const,
  )
  store.empty(school)
  for (const [kind, rows] of kept) for (const row of rows) records.put(kind, row)
  forget(store, school, (kind) => kind === 'session' || kind === 'parent-token' || kind.startsWith('server/'))
  keepPosts(records, postsOfSchool(school))
}

/** Only its backups outlive a school. */
export function closeSchool(store: Store, school: string) {
  store.empty(school)
  store.of('system').remove('tenant', school)
  forget(store, school)
}

/** The presets, menus and roles of the platform as it was installed. */
export function reseedPlatform(store: Store) {
  for (const kind of store.kindsOf('system')) if (isBackedUp('system', kind)) store.reseed('system', kind)
}
