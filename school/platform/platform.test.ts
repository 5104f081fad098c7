/*
 * Tests backups, tenants, configuration and support access through the application's own routes.
 * Each case opens a fresh trial, asks as a named account and then checks the answers, the store or
 * both. Bundles are built with pack, so most uploads are well formed and a test fails for the
 * reason it names. Steps inside a test build on one another, since snapshots, jobs and logins
 * carry over from one request to the next.
 */
import { unzipSync, zipSync } from 'fflate'
import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'
import { pictureAt } from '../seed/pictures.ts'
import { pack } from './bundle.ts'
import { gather, restoreInto } from './schoolData.ts'

const platform = 'superadmin@kelvora.test'
const support = 'support@kelvora.test'
const picture = pictureAt('berkas/contoh.png')!
const stranger = 'admin@sekolah2.test'
/**
 * The smallest useful bundle: a tenant with a name, one row and no media. Several tests upload it
 * as it is or damage a copy of it.
 */
const small = pack({ tenant: { name: 'SMK Bahari' }, records: { 'academic/kelas': [{ id: 'x-1' }] }, media: {} })

/**
 * The field must be called 'file', the name under which uploadedBundle looks for the upload.
 */
function formOf(bytes: Uint8Array, name = 'sekolah.kelvora', type = '') {
  const form = new FormData()
  form.append('file', new File([new Uint8Array(bytes)], name, { type }))
  return form
}

test('a purged school comes back whole from its backup, with kinds that no seed knows', async () => {
  const { school, records, ask, login, send } = openTrial()
  // The link is made before the export, so that its token can be tried again after the purge and
  // the restore.
  const { loginLink } = (await ask('admin', 'POST', 'academic/siswa/siswa-0009/send-parent-access')).data
  // The cast gets a kind past the type checker that is not declared anywhere. It stands for
  // records a later module might add.
  records.put('kind/of-tomorrow' as 'setting', { id: 'baru' })
  // Reduces the school to sorted ids by kind, so that the order of rows does not matter. The log
  // is left out of the comparison.
  const contents = () => {
    const { records: rows, media } = gather(school.store, 'cakrawala')
    const { log: _, ...kinds } = { ...rows, ...media }
    return Object.fromEntries(Object.entries(kinds).map(([kind, list]) => [kind, list.map(({ id }) => id).sort()]))
  }
  const before = contents()
  await ask('admin', 'POST', 'academic/backup/export-async', {})
  const [snapshot] = (await ask('admin', 'GET', 'admin/backups')).data

  await ask('admin', 'POST', 'settings/backup/purge-tenant')
  expect(records.find('academic/siswa')).toEqual([])
  // The admin who ran the purge can still log in, while the teacher's account is gone.
  expect([(await login('admin')).status, (await login('guru')).status]).toEqual([200, 401])

  await ask('admin', 'POST', `admin/backups/${snapshot.id}/restore`, { newTenantId: 'cakrawala' })
  // Equal ids before and after show that nothing was lost or added. The next check makes sure that
  // the undeclared kind was in the comparison at all.
  expect(contents()).toEqual(before)
  expect(before).toHaveProperty(['kind/of-tomorrow'], ['baru'])
  expect((await login('kepsek')).data.user.position_codes).toContain('KEPALA_SEKOLAH')
  // The parent's token from before the purge must still open the portal, so restored logins have
  // to match those that were saved.
  expect((await send(loginLink.split('token=')[1], 'GET', 'parent-app/me')).status).toBe(200)
})

test('a backup of an earlier version brings what is kept under another name today', () => {
  const { school, records } = openTrial()
  const old = { id: 'lama-1', siswa_id: 'siswa-0001', message: 'Rizky demam', created_at: '2026-12-01T02:00:00.000Z' }
  const tenant = school.store.of('system').get('tenant', 'cakrawala')!
  // Calls restoreInto directly with rows under the old kind 'parent-app/message'. They have to
  // arrive as 'messenger/message', with message renamed to content.
  restoreInto(school.store, 'cakrawala', { tenant, records: { 'parent-app/message': [old] }, media: {} })
  expect(records.get('messenger/message', old.id)).toMatchObject({ siswa_id: old.siswa_id, content: old.message })
})

test('a clone has logins of its own, and a deleted school leaves nothing', async () => {
  const { school, ask, login } = openTrial()
  const { data: snapshot } = await ask(platform, 'POST', 'admin/backups/create-snapshot', { tenantId: 'samudra' })
  const target = { targetSubdomain: 'salinan', targetName: 'Salinan' }
  const { id } = (await ask(platform, 'POST', `admin/backups/${snapshot.id}/clone`, target)).data.tenant
  expect((await login('admin+salinan@sekolah2.test')).data.user.tenant_id).toBe(id)
  expect((await login(stranger)).data.user.tenant_id).toBe('samudra')

  await ask(platform, 'DELETE', 'tenants/samudra', { confirmationName: 'SMP Samudra' })
  // Walks through every kind the store knows for the deleted school and expects no row in any of
  // them.
  expect(school.store.kindsOf('samudra').flatMap((kind) => school.store.of('samudra').find(kind))).toEqual([])
  // The snapshot outlives the school it was taken from, and restoring it under the same id creates
  // the school again.
  await ask(platform, 'POST', `admin/backups/${snapshot.id}/restore`, { newTenantId: 'samudra' })
  expect((await login(stranger)).data.user.tenant.name).toBe('SMP Samudra')
})

/**
 * Takes a snapshot of samudra and clones it under another subdomain. Both ids are returned,
 * because some tests later delete the school and need the snapshot too.
 */
async function withCopyOfSamudra(trial: ReturnType<typeof openTrial>) {
  const { data: snapshot } = await trial.ask(platform, 'POST', 'admin/backups/create-snapshot', { tenantId: 'samudra' })
  const target = { targetSubdomain: 'salinan', targetName: 'Salinan' }
  const { id } = (await trial.ask(platform, 'POST', `admin/backups/${snapshot.id}/clone`, target)).data.tenant
  return { copy: id as string, snapshot: snapshot.id as string }
}

test("another school's backup brings its records and settings, and leaves a school its own identity", async () => {
  const { school, ask } = openTrial()
  const tenant = { id: 'lain', name: 'SMK Bahari', phone: '022-555', website: 'bahari.sch.id' }
  const settings = { print_header_lines: ['SMK BAHARI'], absensi_mode: 'SIMPLE' }
  const own = school.store.of('system').get('tenant', 'samudra')!
  // Cuts the target down to four fields. With phone and website absent beforehand, a value found
  // there later could only have come from the bundle.
  school.store.of('system').put('tenant', { id: own.id, name: own.name, subdomain: own.subdomain, status: own.status })
  const bundle = formOf(
    pack({ tenant: { ...tenant, ...settings }, records: { 'academic/kelas': [{ id: 'x-1' }] }, media: {} }),
  )
  await ask(platform, 'POST', 'admin/backups/import-bundle?targetTenantId=samudra', bundle)
  const restored = school.store.of('system').get('tenant', 'samudra')!
  // The setting absensi_mode is taken over, but the school keeps its name. Contact details and the
  // printed header belong to the other school's identity and must not appear.
  expect(restored).toMatchObject({ name: 'SMP Samudra', absensi_mode: 'SIMPLE' })
  for (const field of ['phone', 'website', 'print_header_lines']) expect(restored).not.toHaveProperty(field)
})

test('what is done to an account of a copy never reaches the original', async () => {
  const trial = openTrial()
  const { copy } = await withCopyOfSamudra(trial)
  const remove = async (query = '') => (await trial.ask(platform, 'DELETE', `users/admin-samudra${query}`)).status
  const inCopy = `?tenant_id=${copy}`
  // The account has the same id in both schools. Without a school named, the platform's request is
  // refused with 409; naming the copy deletes it there, and a second try finds nothing.
  expect([await remove(), await remove(inCopy), await remove(inCopy)]).toEqual([409, 200, 404])
  expect((await trial.login(stranger)).status).toBe(200)
})

test('an open file lasts as long as a school names it, and comes back with the media', async () => {
  const trial = openTrial()
  const { ask, school } = trial
  const upload = async () => (await ask(stranger, 'POST', 'upload', formOf(picture, 'a.png', 'image/png'))).data.url
  const [logo_url, photo] = [await upload(), await upload()]
  // One file is named by the tenant record and the other by a row of an undeclared kind. Both are
  // set before the snapshot, so the copy names them as well.
  await ask(stranger, 'PUT', 'tenants/samudra', { logo_url })
  school.store.of('samudra').put('kind/of-tomorrow' as 'setting', { id: 'foto', photo })
  const { copy, snapshot } = await withCopyOfSamudra(trial)
  const served = () => Promise.all([logo_url, photo].map(async (url) => (await school.app.request(url)).status))

  await ask(platform, 'DELETE', 'tenants/samudra', { confirmationName: 'SMP Samudra' })
  // The original school is gone, but the copy still refers to both files, so they have to stay.
  expect(await served()).toEqual([200, 200])
  await ask('admin+salinan@sekolah2.test', 'POST', 'settings/backup/purge-tenant')
  // A purge removes the copy's rows but not its tenant record. The photo loses its last reference,
  // while the logo is still named.
  expect(await served()).toEqual([200, 404])
  await ask(platform, 'DELETE', `tenants/${copy}`, { confirmationName: 'Salinan' })
  // Deleting the copy's tenant removes the last reference to the logo.
  expect(await served()).toEqual([404, 404])
  await ask(platform, 'POST', `admin/backups/${snapshot}/restore`, { newTenantId: 'samudra' })
  // The comparison is made on bytes, so the restored file must be the same picture and not merely
  // an answer with status 200.
  expect(Buffer.from(await (await school.app.request(photo)).arrayBuffer())).toEqual(picture)
})

test('a written bundle makes no super-administrator and publishes no page', async () => {
  const { ask, school } = openTrial()
  const user = [{ id: 'tamu', email: 'tamu@kelvora.test', role_id: 'role-superadmin' }]
  // The bundle claims to be the platform itself and carries a user with the super-administrator's
  // role.
  const baseline = formOf(pack({ tenant: { id: 'system', name: 'Kelvora' }, records: { user }, media: {} }))
  // The support account belongs to the platform without being its super-administrator. The first
  // path names 'system', and the second falls back to the account's own tenant; schoolFor refuses
  // both.
  for (const path of ['admin/backups/import-bundle?targetTenantId=system', 'academic/backup/import-async'])
    expect((await ask(support, 'POST', path, baseline)).status).toBe(403)

  const upload = [{ id: 'masuk.html', type: 'text/html', content: '' }]
  const page = formOf(pack({ tenant: { name: 'SMK Bahari' }, records: {}, media: { upload } }))
  await ask(stranger, 'POST', 'academic/backup/import-async', page)
  // A row of type text/html inside a bundle must not become a page that the server hands out.
  expect((await school.app.request('/kelvora-storage/uploads/masuk.html')).status).toBe(404)
})

// The refusal is 409 and not 403: support may enter schools, but not one in this state.
test('a suspended school is not entered', async () => {
  const { ask } = openTrial()
  await ask(platform, 'PUT', 'tenants/samudra', { status: 'SUSPENDED' })
  expect((await ask(support, 'POST', 'auth/impersonate', { tenantId: 'samudra' })).status).toBe(409)
})

test.each([
  ['cut short', small.subarray(0, 200), 'rusak'],
  ['changed', zipSync({ ...unzipSync(small), 'records.json': Uint8Array.from(Buffer.from('{}')) }), 'checksum'],
  ['with a foreign path', zipSync({ ...unzipSync(small), '../x.json': new Uint8Array() }), 'berkas asing'],
  ['of the platform', pack({ tenant: { id: 'system', name: 'Kelvora' }, records: {}, media: {} }), 'platform'],
])('a bundle %s is refused with the reason', async (_, bytes, reason) => {
  // No target is named, so the bundle is meant for the stranger's own school and the refusal can
  // only concern the file. The bundle of the platform passes unpack's checks and is turned down
  // later, with a reason that names the platform.
  const answer = await openTrial().ask(stranger, 'POST', 'academic/backup/import-async', formOf(bytes))
  expect(answer).toMatchObject({ status: 422, message: expect.stringContaining(reason) })
})

test('one restore runs at a time, and only into the own school', async () => {
  const { send, login, records } = openTrial()
  // One token serves all three uploads, so they come from the same session.
  const { token } = (await login(stranger)).data
  const restore = async (query = '') =>
    (await send(token, 'POST', `academic/backup/import-async${query}`, formOf(small))).status
  // The calls run one after another. The first names a foreign school, the second succeeds, and
  // the third arrives while the job of the second still counts as running.
  expect([await restore('?targetTenantId=cakrawala'), await restore(), await restore()]).toEqual([403, 200, 409])
  // The trial's records belong to cakrawala, where the row of the bundle must not turn up.
  expect(records.get('academic/kelas', 'x-1')).toBeUndefined()
})

test.each<[string, string, object | undefined, number]>([
  ['admin', 'GET admin/backups/contoh-5/download', undefined, 403],
  ['admin', 'POST admin/backups/contoh-5/restore', { newTenantId: 'cakrawala' }, 403],
  ['admin', 'POST admin/backups/export-bundle', { tenantId: 'system' }, 403],
  ['admin', 'GET admin/backups/replication/config', undefined, 403],
  ['admin', 'POST admin/backups/factory-reset', { confirmation: 'NNNCW JMKOKY UVWIUKI' }, 403],
  ['admin', 'POST auth/impersonate', { tenantId: 'samudra' }, 403],
  ['kurikulum', 'POST settings/backup/purge-tenant', undefined, 403],
  ['kurikulum', 'PUT system/config', { app_name: 'Diretas' }, 403],
  ['kesiswaan', 'PUT tenants/cakrawala', { jam_masuk_default: '06:45', allow_attendance_staging_backfill: true }, 200],
  ['kesiswaan', 'PUT tenants/cakrawala', { allow_attendance_staging_backfill: false }, 403],
  ['kurikulum', 'PUT sekolah/me', { allow_attendance_staging_backfill: false }, 403],
  ['kurikulum', 'PUT sekolah/me', { sk_wali_kelas_template: {} }, 200],
  [support, 'GET admin/backups/contoh-4/download', undefined, 403],
  ['guru', 'PUT tenants/cakrawala', { jam_masuk_default: '09:00' }, 403],
  [stranger, 'POST system/tamsu-tunnel/tunnels/tunnel-1/stop', undefined, 404],
  [stranger, 'POST support/tickets/tiket-1/messages', { message: 'Halo' }, 404],
  [platform, 'POST support/tickets/tiket-1/messages', { message: 'Halo' }, 200],
  [platform, 'POST settings/backup/purge-tenant', undefined, 409],
  [platform, 'POST admin/backups/factory-reset', { confirmation: 'reset' }, 422],
  [platform, 'PUT tenants/samudra', { subdomain: 'cakrawala' }, 409],
])('%s: %s %j answers %i', async (who, request, body, status) => {
  // A request is written as one string, so 'GET admin/backups' splits into its method and its
  // path.
  const [method = '', path = ''] = request.split(' ')
  // Each row gets a trial of its own, so a request that succeeds cannot affect the next row.
  expect(await openTrial().ask(who, method, path, body)).toMatchObject({ status })
})

test('a school changes only its own configuration, which its host then reads', async () => {
  const { school, ask } = openTrial()
  // The admin names another school in tenant_id. That field counts for platform accounts only, so
  // the change lands in cakrawala.
  await ask('admin', 'PUT', 'system/config', { app_name: 'Portal Cakrawala', tenant_id: 'samudra' })
  const nameAt = async (host: string) =>
    (await (await school.app.request('/api/system/config', { headers: { 'X-Tenant-Sub': host } })).json()).data.app_name
  // Samudra and a request that names no school both keep the platform's name, which shows that the
  // change did not spread.
  expect(await Promise.all(['cakrawala', 'samudra', ''].map(nameAt))).toEqual([
    'Portal Cakrawala',
    'Kelvora',
    'Kelvora',
  ])
})

test('support goes on to another school with the session that it set aside', async () => {
  const { school, login, send } = openTrial()
  const { token: own } = (await login(support)).data
  // Entering the first school yields a second token, while the support account's own token stays
  // valid for later use.
  const { token } = (await send(own, 'POST', 'auth/impersonate', { tenantId: 'cakrawala' })).data
  // The session of the school goes into Authorization and the one set aside into X-Support-Token.
  const enter = async (support: string) => {
    const headers = {
      Authorization: `Bearer ${token}`,
      'X-Support-Token': `Bearer ${support}`,
      'Content-Type': 'application/json',
    }
    return (
      await school.app.request('/api/auth/impersonate', { method: 'POST', headers, body: '{"tenantId":"samudra"}' })
    ).status
  }
  // The account's own token opens the next school. The token gained by impersonation is not
  // accepted in its place and gives 403.
  expect([await enter(own), await enter(token)]).toEqual([200, 403])
})

test('a mirror’s secret is never told, and an empty one keeps it', async () => {
  const { school, ask } = openTrial()
  const path = 'admin/backups/replication/config'
  // The second request sends no new secret, and the stored one has to survive it.
  for (const secretAccessKey of ['kunci', '']) await ask(platform, 'POST', path, { tier2: { secretAccessKey } })
  expect(school.store.of('system').get('server/replica', 'tier2')!.secretAccessKey).toBe('kunci')
  // Searches both the answer of the route and what gather collects for a backup, so the secret may
  // appear in neither.
  expect(JSON.stringify([await ask(platform, 'GET', path), gather(school.store, 'system')])).not.toMatch(
    /"kunci"|token-secret/,
  )
})

test('a factory reset leaves a snapshot of every school, and the platform’s account', async () => {
  const { ask } = openTrial()
  await ask(platform, 'POST', 'admin/backups/factory-reset', { confirmation: 'NNNCW JMKOKY UVWIUKI' })
  // The list of tenants is empty after the reset, although their snapshots remain.
  expect((await ask(platform, 'GET', 'tenants')).data).toEqual([])
  const newest = (await ask(platform, 'GET', 'admin/backups')).data.slice(0, 5) as { tenant_id: string }[]
  // The list starts with the newest. The platform's own snapshot is taken last and so leads,
  // followed by the schools in the reverse of the order in which they were closed.
  expect(newest.map(({ tenant_id }) => tenant_id)).toEqual(['system', 'pelita', 'kencana', 'samudra', 'cakrawala'])
})

// The platform's account sees the one group Pengaturan and no group that belongs to the work of a
// school.
test('the platform’s menu holds its settings, and none of a school’s pages', async () => {
  const { sidebar } = await openTrial().ask(platform, 'GET', 'menus/sidebar')
  expect(sidebar.map(({ name }: { name: string }) => name)).toEqual(['Pengaturan'])
})

test('whoever registers anew, begins the year and brings the old data is the person there, in one running year', async () => {
  const { send, login, mails, school } = openTrial()
  const email = 'ani@bahari.test'
  const admin = { admin_full_name: 'Ani', admin_email: email, admin_password: 'rahasia-1' }
  const { data } = await send('', 'POST', 'auth/register-tenant', {
    tenant_name: 'A',
    tenant_domain: 'bahari',
    ...admin,
  })
  // The new account has to be confirmed first. The link in the mail leads to a page, so its path
  // is changed to that of the route behind it.
  await send('', 'GET', mails[0]![2]!.replace('/verify-email', 'auth/verify-email'))
  const { token } = (await login(email, 'rahasia-1')).data
  // Begins two years in turn, each marked active and with a semester, an event and report settings
  // of its own. The import later has to reconcile them with the year it brings.
  for (const tahun of ['2026/2027', '2027/2028']) {
    const year = await send(token, 'POST', 'academic/tahun-pelajaran', { tahun, is_active: true })
    const semester = { nama_semester: 'Ganjil', tahun_pelajaran_id: year.data.id, is_active: true }
    expect((await send(token, 'POST', 'academic/semester', semester)).status).toBe(200)
    const event = { judul: tahun, jenis: 'UJIAN', tanggal_mulai: '2026-12-01', tanggal_selesai: '2026-12-05' }
    await send(token, 'POST', 'kurikulum/kalender', { ...event, tahun_pelajaran_id: year.data.id })
    await send(token, 'PUT', 'rapor/pengaturan', { tahun_pelajaran_id: year.data.id, tempat_terbit: tahun })
  }

  // The bundle holds the year 2026/2027 under the id 'lama', whereas the school already has that
  // year under an id of its own.
  const tahun_pelajaran_id = 'lama'
  const semester = { id: 'ganjil', nama_semester: 'Ganjil', tahun_pelajaran_id, is_active: true }
  // The user has the same email as the account just registered, but another id and the role of a
  // teacher. The other rows hang on that id, so the import must join the two persons.
  const records = {
    user: [{ id: 'ani', email, full_name: 'Ani Lestari', role_id: 'role-guru', status: 'ACTIVE' }],
    login: [{ id: 'ani', password: 'x:y' }],
    'academic/guru': [{ id: 'guru-ani', user_id: 'ani', nama_guru: 'Ani Lestari' }],
    'academic/tahun-pelajaran': [{ id: tahun_pelajaran_id, tahun: '2026/2027', is_active: true }],
    'academic/semester': [semester],
    'academic/siswa-akademik': [{ id: 'satu', siswa_id: 'satu', tahun_pelajaran_id, semester_id: 'ganjil' }],
    'academic/struktur-organisasi': [{ id: 'waka', kode: 'KURIKULUM', nama: 'Waka', permissions: [] }],
    'academic/struktur-anggota': [{ id: 'ani', struktur_id: 'waka', user_id: 'ani', tahun_pelajaran_id }],
  }
  const bundle = formOf(pack({ tenant: { name: 'A' }, records, media: {} }))
  expect((await send(token, 'POST', 'academic/backup/import-async', bundle)).status).toBe(200)
  const home = school.store.of(data.tenant_id)
  // After the import exactly one year and one semester may be active, and these are the ones from
  // the bundle.
  for (const [kind, id] of [
    ['academic/tahun-pelajaran', 'lama'],
    ['academic/semester', 'ganjil'],
  ] as const)
    expect(home.find(kind, { is_active: true }).map((one) => one.id)).toEqual([id])
  // What was planned meanwhile goes on in the year that was brought.
  expect(home.find('kurikulum/kalender', { tahun_pelajaran_id })).toMatchObject([{ judul: '2026/2027' }])
  // The settings made for 2026/2027 have moved to the id 'lama', because that is the year with the
  // same name.
  expect(home.get('rapor/pengaturan', tahun_pelajaran_id)).toMatchObject({ tempat_terbit: '2026/2027' })
  // The session from before the import still works and keeps the role ADMIN. It gains the
  // teacher's record and the position that the bundle attached to the old id.
  expect((await send(token, 'GET', 'auth/me')).data).toMatchObject({
    role: { name: 'ADMIN' },
    guru_id: 'guru-ani',
    position_codes: ['KURIKULUM'],
  })
})

test('exports of a part push out no whole backup, and a deleted school comes back as it stood', async () => {
  const { ask, school } = openTrial()
  const custom_domain = 'sekolah.samudra.sch.id'
  await ask(platform, 'PUT', 'tenants/samudra', { custom_domain })
  await ask(platform, 'PUT', 'tenants/samudra', { status: 'SUSPENDED' })
  const { data: whole } = await ask(platform, 'POST', 'admin/backups/create-snapshot', { tenantId: 'samudra' })
  // Eleven exports of media alone follow the whole snapshot. They must not crowd it out of those
  // that are kept.
  for (let n = 0; n < 11; n += 1)
    await ask(platform, 'POST', 'academic/backup/export-async', { tenantId: 'samudra', mode: 'MEDIA_ONLY' })
  await ask(platform, 'DELETE', 'tenants/samudra', { confirmationName: 'SMP Samudra' })
  const restore = await ask(platform, 'POST', `admin/backups/${whole.id}/restore`, { newTenantId: 'samudra' })
  expect(restore.status).toBe(200)
  // The domain is free again after the deletion and so comes back. The status stays SUSPENDED,
  // since restoreSnapshot only replaces PENDING_DELETION.
  expect(school.store.of('system').get('tenant', 'samudra')).toMatchObject({ custom_domain, status: 'SUSPENDED' })
})
