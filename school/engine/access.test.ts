/*
 * Tests who may read or change what, by sending requests to a trial school as different accounts
 * and comparing the answers. `openTrial` provides `ask` for the requests and `records` for the
 * store behind them, with which a test sets up rows or looks at what a request really saved. Steps
 * inside a test share one trial and build on one another, so their order matters. The tests at the
 * end call `rulesOf`, `readBody` and `unused` directly, or leave the check to the compiler.
 */
import { expect, expectTypeOf, test, vi } from 'vitest'

import { own, rulesOf, signedIn, staff } from './access.ts'
import { action, type Action } from './action.ts'
import { is, readBody, required, texts, unused } from './body.ts'
import { resource } from './resource.ts'
import { openTrial } from './trial.ts'

const sessions = 'attendance/sesi-absensi'
type Trial = ReturnType<typeof openTrial>
type Lesson = { id: string; jadwal_kbm_id: string; kelas_id: string; guru_id: string; is_virtual: boolean }

async function lessonOf({ ask }: Trial, wanted: (lesson: Lesson) => boolean) {
  const { data } = await ask('admin', 'GET', `${sessions}?include_scheduled=true&limit=1000`)
  return (data as Lesson[]).find(wanted)!
}

test('a class roll is for teachers and the class’s officer; a student sees one row, an outside member none', async () => {
  const trial = openTrial()
  const open = async (kelas_id: string) => (await trial.ask('admin', 'POST', sessions, { kelas_id })).data.id as string
  const [here, elsewhere] = [await open('xi-pplg-1'), await open('x-akl-1')]
  // Gives the number of rows, or the status when it is not 200, so that one array can hold both: 0
  // means let in without seeing a row, 403 means refused.
  async function rows(who: string, id: string) {
    const { status, data } = await trial.ask(who, 'GET', `${sessions}/${id}/attendance`)
    return status === 200 ? (data as object[]).length : status
  }
  // One of them is at an internship.
  const size = trial.records.find('academic/siswa', { kelas_id: 'xi-pplg-1' }).length - 1
  const readers = ['guru', 'petugas', 'siswa', 'anggota', 'toolman']
  expect(await Promise.all(readers.map((who) => rows(who, here)))).toEqual([size, size, 1, 403, 0])
  // The same two accounts read `size` rows and 1 row above; in a class that is not theirs both are
  // let in and see nothing.
  expect([await rows('petugas', elsewhere), await rows('siswa', elsewhere)]).toEqual([0, 0])

  // The roll embeds students: it shows of them what the register shows.
  const { data } = await trial.ask('petugas', 'GET', `${sessions}/${here}/attendance`)
  expect(data[0].Siswa).toMatchObject({ nama_siswa: expect.any(String), nisn: null })
})

test('a student’s telemetry reaches the own record only, and only its device fields', async () => {
  const { ask, records } = openTrial()
  const other = records.get('academic/siswa', 'siswa-0001')
  const sent = { id: 'siswa-0001', user_id: 'admin', status: 'LULUS', device_model: 'Redmi 13' }
  expect(await ask('siswa', 'POST', 'academic/siswa/telemetry', sent)).toMatchObject({ status: 200 })
  // `toBe` compares identity: the other student's record must still be the very object read
  // before, not merely an equal one.
  expect(records.get('academic/siswa', 'siswa-0001')).toBe(other)
  // Finding the row by `user_id` also proves that the sent `admin` was not stored there, and
  // `AKTIF` that `LULUS` was not.
  expect(records.find('academic/siswa', { user_id: 'siswa' })).toMatchObject([
    { status: 'AKTIF', device_model: 'Redmi 13' },
  ])
})

test.each([
  ['academic/siswa', 'siswa-0001', 'nik', 'bpbk'],
  ['academic/siswa', 'siswa-0001', 'nisn', 'guru'],
  ['academic/guru', 'guru-walikelas', 'nik', 'tu'],
] as const)('a search in %s does not find %s by a hidden %s', async (kind, id, field, reader) => {
  const { ask, records } = openTrial()
  const row: Record<string, unknown> = records.get(kind, id)!
  const hits = async (who: string) =>
    (await ask(who, 'GET', `${kind}?search_fields=${field}&search=${row[field] as string}`)).pagination.total as number
  // The second reader's single hit is the control: without it, the 0 for `siswa` could come from a
  // search that finds nothing for anybody.
  expect([await hits('siswa'), await hits(reader)]).toEqual([0, 1])
})

test('a filter does not give away a hidden value either', async () => {
  const total = async (who: string) =>
    (await openTrial().ask(who, 'GET', 'academic/guru?status_kepegawaian=HONORER')).pagination.total as number
  // The total is what counts here, because a number alone would give the value away. `guru` must
  // get some rows, or the 0 for `siswa` would prove nothing.
  expect([await total('siswa'), (await total('guru')) > 0]).toEqual([0, true])
})

test('the timetable says whose lesson it is, not the request', async () => {
  const trial = openTrial()
  const lesson = await lessonOf(trial, ({ guru_id, is_virtual }) => is_virtual && guru_id !== 'guru-guru')
  const sent = { jadwal_kbm_id: lesson.jadwal_kbm_id, guru_id: 'guru-guru' }
  expect(await trial.ask('guru', 'POST', sessions, sent)).toMatchObject({ status: 403 })
  // The same body from an account that may open the lesson is accepted, but the teacher in the
  // answer comes from the timetable, not from the sent `guru-guru`.
  expect(await trial.ask('kurikulum', 'POST', sessions, sent)).toMatchObject({ data: { guru_id: lesson.guru_id } })
})

// `{ toString: 1 }` is valid JSON, but turning it into a string throws in JavaScript, so it has to
// be refused before anything treats it as text.
test.each([
  ['guru', 'academic/guru/me', { nama_guru: { toString: 1 } }],
  ['guru', 'academic/guru/guru-guru', { nama_guru: ['Budi'] }],
  ['guru', 'academic/guru/me', { nama_guru: null }],
  ['guru', 'users/me', { full_name: { toString: 1 } }],
  ['siswa', 'academic/siswa/me', { tanggal_lahir: 'kemarin' }],
  ['admin', 'academic/kelas/x-akl-1', { tingkat: 'sepuluh' }],
  ['admin', 'tenants/cakrawala', { name: {} }],
])('%s: %s refuses %j, and the register still answers', async (who, path, body) => {
  const { ask } = openTrial()
  expect(await ask(who, 'PUT', path, body)).toMatchObject({ status: 422 })
  expect(await ask('tu', 'GET', 'academic/guru')).toMatchObject({ status: 200 })
})

test('the office does not get at an administrator’s account', async () => {
  const { ask, login, records } = openTrial()
  const password = 'diambil-alih'
  // The answers to these three requests are left unchecked: they may be refused or have fields
  // ignored, as long as the administrator's login is untouched.
  await ask('tu', 'POST', 'academic/guru', {
    nama_guru: 'Palsu',
    user_id: 'admin',
    email: 'palsu@sekolah.test',
    password,
  })
  await ask('tu', 'PUT', 'academic/guru/guru-001', { user_id: 'admin', password })
  await ask('tu', 'PUT', 'academic/siswa/siswa-0001', { user_id: 'admin', password })
  // Both halves are needed: 401 shows that the new password was not set, 200 that the account can
  // still be opened as before.
  expect([(await login('admin', password)).status, (await login('admin')).status]).toEqual([401, 200])

  // Nor where the administrator stands in the staff register.
  records.put('user', { ...records.get('user', 'guru')!, role_id: 'role-admin' })
  const guru = 'academic/guru/guru-guru'
  for (const change of [{ password }, { email: 'tu2@sekolah.test' }, { status: 'INACTIVE' }]) {
    expect(await ask('tu', 'PUT', guru, change)).toMatchObject({ status: 403 })
  }
  const everybody = { mode: 'CUSTOM', customPassword: password, targetScope: 'SELECTED', guru_ids: ['guru-guru'] }
  expect(await ask('tu', 'POST', 'academic/guru/bulk-reset-password', everybody)).toMatchObject({ failed: 1 })
  expect(await ask('tu', 'PUT', guru, { no_hp: '081200000000', email: 'guru@sekolah.test' })).toMatchObject({
    status: 200,
  })
})

test('nothing that a school stores makes somebody one of the platform', async () => {
  const { ask, records } = openTrial()
  const permissions = ['platform', 'core.users.roles.update']
  const post = 'academic/struktur-organisasi/kurikulum'
  await ask('kurikulum', 'PUT', post, { permissions })
  expect(records.get('academic/struktur-organisasi', 'kurikulum')!.permissions).not.toContain('platform')

  // Tries both ways to hand out rights, through a role and through a post. `personOf` takes
  // platform membership from the account's tenant, so a stored right has no say in it.
  await ask('admin', 'PUT', 'users/roles/role-admin/permissions', { permissions })
  await ask('admin', 'PUT', `${post}/permissions`, { permission_ids: permissions })
  for (const who of ['admin', 'kurikulum']) {
    expect(await ask(who, 'POST', 'system/update/restart')).toMatchObject({ status: 403 })
    expect(await ask(who, 'POST', `${post}/distribute`)).toMatchObject({ status: 403 })
  }

  const { data: role } = await ask('admin', 'POST', 'users/roles', { name: 'Tamu' })
  const rename = async (name: string) => (await ask('kurikulum', 'PUT', `users/roles/${role.id}`, { name })).status
  // A role's name carries power: `personOf` grants every right to `ADMIN`. So `admin` is a
  // conflict even in lower case, and the third name shows that renaming itself works.
  expect([await rename('PLATFORM_X'), await rename('admin'), await rename('Komite')]).toEqual([403, 409, 200])
})

test('whoever has a role that the school has made is staff, but a student in one stays a student', async () => {
  const { ask, records } = openTrial()
  const { data: role } = await ask('admin', 'POST', 'users/roles', { name: 'Satgas' })
  // Only `role_id` changes. `staff` accepts a role name that is not among the outsiders', but not
  // for an account with a `siswa_id`.
  for (const who of ['koperasi', 'siswa']) records.put('user', { ...records.get('user', who)!, role_id: role.id })
  const reads = async (who: string) => (await ask(who, 'GET', 'presence/active-users')).status as number
  expect([await reads('koperasi'), await reads('siswa'), await reads('anggota')]).toEqual([200, 403, 403])
})

test('a right that is taken from a role stops its holders, and whoever only reads goes on', async () => {
  const { ask, records } = openTrial()
  const { kelas_id, mapel_id } = records
    .find('kurikulum/guru-mapel', { guru_id: 'guru-guru' })
    .find((row) => row.kelas_id)!
  const sheet = { kelas_id, mapel_id }
  // An empty `scores` puts the permission to the test without sending a mark.
  const save = async () =>
    (await ask('guru', 'POST', 'rapor/nilai/sumatif-massal', { ...sheet, scores: [] })).status as number
  const write = async () => (await ask('guru', 'POST', 'kesiswaan/pelanggaran', violation)).status as number
  const violation = { siswa_id: 'siswa-0001', jenis_pelanggaran: 'Terlambat' }
  // Both succeed first, so the 403s below can be put down to the right taken away in between.
  expect([await save(), await write()]).toEqual([200, 200])
  await ask('admin', 'PUT', 'users/roles/role-guru/permissions', { permissions: ['core.auth.logout'] })
  expect([await save(), await write()]).toEqual([403, 403])
  const query = new URLSearchParams(sheet as Record<string, string>).toString()
  expect(await ask('guru', 'GET', `rapor/nilai?${query}`)).toMatchObject({ status: 200 })
})

test('own rows: a list is narrowed to them, and another’s is refused', async () => {
  const { ask, records } = openTrial()
  const path = 'kesiswaan/pelanggaran'
  for (const { id } of records.find(path)) records.remove(path, id)
  const note = async (siswa_id: string) =>
    (await ask('guru', 'POST', path, { siswa_id, jenis_pelanggaran: 'Terlambat', petugas_id: 'piket' })).data
      .id as string
  const mine = await note(records.find('academic/siswa', { user_id: 'siswa' })[0]!.id)
  const other = await note('siswa-0001')

  const ids = async (who: string) =>
    ((await ask(who, 'GET', path)).data.list as { id: string }[]).map(({ id }) => id).sort()
  const readers = ['siswa', 'petugas', 'walikelas', 'piket', 'guru', 'kesiswaan']
  const both = [mine, other].sort()
  // The order follows `readers`: `siswa` and `walikelas` see the same one note, `guru` and
  // `kesiswaan` both. `piket` gets none, although each note was sent with that name as
  // `petugas_id`.
  expect(await Promise.all(readers.map(ids))).toEqual([[mine], [], [mine], [], both, both])
  expect(await ask('siswa', 'GET', `${path}/${other}`)).toMatchObject({ status: 403 })
})

test('teachers change their own row in the register, but not what is the office’s, nor a colleague’s', async () => {
  const { ask, login } = openTrial()
  const changes = { no_hp: '081200000000', max_jp: 1, password: 'tanpa-yang-lama' }
  // `max_jp` is dropped without failing the request: 1 was sent, null comes back, and the phone
  // number is saved.
  expect(await ask('guru', 'PUT', 'academic/guru/guru-guru', changes)).toMatchObject({
    data: { no_hp: '081200000000', max_jp: null },
  })
  expect(await login('guru')).toMatchObject({ status: 200 })
  expect(await ask('guru', 'PUT', 'academic/guru/guru-piket', changes)).toMatchObject({ status: 403 })
})

test('an action for own rows that never asks whose they are answers nobody', async () => {
  vi.spyOn(console, 'error').mockImplementationOnce(() => {})
  // `own.student()` reaches only some rows, and this `run` returns without checking any, which
  // must end in a 500 rather than in the data.
  const careless: Action = { method: 'get', path: 'careless', who: own.student(), run: () => ({ data: 'all rows' }) }
  expect(await openTrial({ also: { actions: [careless] } }).ask('siswa', 'GET', 'careless')).toMatchObject({
    status: 500,
  })
})

// A right is a plain string to the compiler, so a typo shows only at run time. `staff` in front
// shows that a valid rule does not hide it.
test('a right that no domain declares is an error, not a refusal', () =>
  expect(() => rulesOf([staff, 'academic.techers.update'])).toThrow('"academic.techers.update" is asked for'))

test('a body keeps its named fields; further ones only on request, and never ids or rights', () => {
  const fields = { nama: required(is.text, 'Nama wajib diisi.'), kelas_id: is.id, kode: is.text }
  const sent = { nama: 'Ani', kelas_id: '', warna: 'biru', id: '1', user_id: '1', tenant_id: '1', permissions: [] }
  // `toStrictEqual` also fails on a key set to undefined: `kode` was not sent and must be absent,
  // while the empty `kelas_id` becomes null.
  expect(readBody(sent, fields)).toStrictEqual({ nama: 'Ani', kelas_id: null })
  expect(readBody(sent, fields, true)).toStrictEqual({ nama: 'Ani', kelas_id: null, warna: 'biru' })
  for (const nama of [undefined, null, ' ']) expect(() => readBody({ nama }, fields)).toThrow('Nama wajib diisi.')
  expect(() => readBody({}, fields)).toThrow('Nama wajib diisi.')
  expect(readBody({}, { nama: fields.nama.optional() })).toEqual({})
  expect(() => readBody({ nama: 1 }, fields)).toThrow('Isian "nama" tidak valid.')
})

test('a field that is sent and not named is found, also in a list', () => {
  const fields = { nama: is.text, jenis: is.oneOf('A'), baris: is.list(is.object({ nilai: is.number })) }
  const sent = { id: '1', nama: 'Ani', jenis: '', warna: 'biru', baris: [{ nilai: 1, catatan: 'x' }] }
  // `id` is not reported although no field names it, and the empty `jenis` counts as named.
  expect(unused(sent, { ...fields, ...readBody(sent, fields) })).toEqual(['warna', 'catatan'])
})

// Never run: the compiler reports each of these lines that it no longer refuses.
const mistakes = (): Action[] => [
  // @ts-expect-error nobody is named
  { method: 'get', path: 'a', run: () => ({}) },
  // @ts-expect-error a body that is not declared
  { method: 'post', path: 'a', who: signedIn, run: ({ body }) => ({ data: body.nama }) },
  // @ts-expect-error a field that is not named
  action({ method: 'post', path: 'a', who: staff, body: texts('nama'), run: ({ body }) => ({ data: body.id }) }),
  // @ts-expect-error content without an audience
  { method: 'post', path: 'a', who: staff, run: ({ announce }) => ({ data: announce('a', { id: 1, pesan: '' }) }) },
  // @ts-expect-error no readers
  ...resource('academic/kelas', { search: ['nama_kelas'], fields: {}, write: own.homeroom('id') }),
  // @ts-expect-error a field that the kind does not have
  ...resource('academic/kelas', { search: ['nama_kelas'], fields: texts('nama'), read: staff, write: [] }),
]

test('an address that leaves out who may, or what it takes, does not compile', () =>
  expectTypeOf(mistakes).toBeFunction())
