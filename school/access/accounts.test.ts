/*
 * These tests drive accounts through the API: signing in, tokens, passwords and mailed links, and
 * who may change or take over whose account. Each case opens a trial of its own, so a password or
 * role changed in one does not reach the next. Requests go out by `ask`, which takes the name of
 * the person asking, or by `send`, which takes an access token, wherever a test must tell several
 * sessions of one person apart. Where a change is refused, many cases sign in or read again
 * afterwards, because a status alone would not show who holds the account.
 */
import { expect, test, vi } from 'vitest'

import { openTrial } from '../engine/trial.ts'

// The address has capitals and a trailing blank. Sign-in has to trim and lower-case it just as
// freeEmail does before storing one, or the same person would not be found.
test.each([
  ['guru@sekolah.test', 'GURU@Sekolah.test '],
  ['a NIP', '198703152011011004'],
])('somebody signs in with %s', async (_, name) => {
  expect((await openTrial().login(name)).data.user).toMatchObject({ id: 'guru', tenant_id: 'cakrawala' })
})

test('a pupil signs in with the NISN, or with an exam card and its PIN', async () => {
  const { login, school } = openTrial()
  const [pupil] = school.store.of('cakrawala').find('academic/siswa', { user_id: 'siswa' })
  const { examPin } = school.accounts
  expect((await login(String(pupil!.nisn))).data.user).toMatchObject({ id: 'siswa' })
  expect((await login('PAS-0001', examPin)).data.user).toMatchObject({ id: 'siswa' })
  // The PIN belongs to the card's number. With the account's own name it must open nothing, or one
  // PIN would do for any pupil whose name is known.
  expect(await login('siswa', examPin)).toMatchObject({ status: 401, message: 'Email atau kata sandi salah.' })
})

// NIP, NISN and card number all serve as sign-in names, so they share one namespace across
// teachers and pupils. A number taken twice would make it unclear whose account it opens.
test.each([
  ['toolman', 'academic/guru/me', 'nip', 'nisn of a pupil'],
  ['petugas', 'academic/siswa/me', 'nisn', 'NIP of a teacher'],
  ['petugas', 'academic/siswa/me', 'nisn', 'card'],
])('%s takes by %s no %s that is the %s', async (who, path, field, owner) => {
  const { ask, login, records, school } = openTrial()
  const [pupil] = records.find('academic/siswa', { user_id: 'siswa' })
  const numbers = { 'nisn of a pupil': pupil!.nisn, 'NIP of a teacher': '198703152011011004', card: 'PAS-0001' }
  const number = numbers[owner as keyof typeof numbers]!
  expect(await ask(who, 'PUT', path, { [field]: number })).toMatchObject({ status: 409, message: /sudah digunakan/ })
  // The refusal must also leave the number with its owner. Only the card needs the PIN; for the
  // others undefined lets `login` use its usual password.
  const { data } = await login(number, owner === 'card' ? school.accounts.examPin : undefined)
  expect(data.user.id).toBe(owner.startsWith('NIP') ? 'guru' : 'siswa')
})

test.each(['guru-guru', 'CBT-252600001'])('nor the name %s that a card shows for want of a number', async (nisn) => {
  const { ask } = openTrial()
  expect(await ask('petugas', 'PUT', 'academic/siswa/me', { nisn })).toMatchObject({ status: 409 })
})

test('an account appears under the name in the register', async () => {
  const { ask } = openTrial()
  const rename = (who: string) => ask(who, 'PUT', 'users/me', { full_name: 'Kepala Sekolah' })
  // followRegister refuses the pupil, whose name comes from the register, but lets an
  // administrator through. The two requests run one after the other, so the order of the statuses
  // is fixed.
  expect([(await rename('siswa')).status, (await rename('admin')).status]).toEqual([422, 200])
  const nama_guru = 'Kepala Sekolah'
  for (const path of ['academic/guru/me', 'academic/guru/guru-guru'])
    expect(await ask('guru', 'PUT', path, { nama_guru })).toMatchObject({ status: 422 })
  const { nama_guru: head } = (await ask('admin', 'GET', 'academic/guru/guru-kepsek')).data
  expect(await ask('anggota', 'PUT', 'users/me', { full_name: head })).toMatchObject({ status: 422 })
  // The name is kept in two places and must agree in both directions: here the administrator's
  // change to the account is written into the pupil's record, and below the office's change to a
  // teacher's record shows in the account.
  await ask('admin', 'PUT', 'users/siswa', { full_name: 'Muhammad Rizki' })
  expect((await ask('siswa', 'GET', 'academic/siswa/me')).data.nama_siswa).toBe('Muhammad Rizki')
  await ask('tu', 'PUT', 'academic/guru/guru-guru', { nama_guru: 'Budi Santoso, M.Pd.' })
  expect((await ask('guru', 'GET', 'auth/me')).data.full_name).toBe('Budi Santoso, M.Pd.')
})

test('a refresh token works once, or again when the answer was lost, an access token until it runs out', async () => {
  const { login, send } = openTrial({ tokenSeconds: 60 })
  const { data } = await login('guru')
  // Without an argument this sends the refresh token of the first sign-in again, so the second
  // call repeats a token that has already been used.
  const renew = ({ refreshToken } = data) => send('', 'POST', 'auth/refresh', { refreshToken })
  const renewed = await renew()
  expect(await renew()).toMatchObject({ status: 200 })
  // Another tab goes on with the first answer.
  expect(await renew(renewed.data)).toMatchObject({ status: 200 })

  expect(await send(renewed.data.token, 'GET', 'auth/me')).toMatchObject({ status: 200 })
  // Changing the last two characters spoils the token while the rest stays readable, so the server
  // must check it as a whole and not just read its contents.
  expect(await send(`${renewed.data.token.slice(0, -2)}xx`, 'GET', 'auth/me')).toMatchObject({ status: 401 })
  vi.setSystemTime(Date.now() + 61_000)
  expect(await send(renewed.data.token, 'GET', 'auth/me')).toMatchObject({ status: 401 })
  // The clock was already moved by 61 seconds, so this makes 181 in all. By then the used refresh
  // token no longer passes as a repeat after a lost answer.
  vi.setSystemTime(Date.now() + 120_000)
  expect(await renew()).toMatchObject({ status: 401 })
  vi.useRealTimers()
})

test('a new password needs the old one and ends the other sessions', async () => {
  const { login, send } = openTrial()
  const [here, elsewhere] = [(await login('guru')).data, (await login('guru')).data]
  const change = (current_password: string) =>
    send(here.token, 'POST', 'auth/change-password', { current_password, new_password: 'rahasia-baru' })
  expect(await change('salah')).toMatchObject({ status: 422 })
  expect(await change('rahasia')).toMatchObject({ status: 200 })
  const me = async ({ token }: { token: string }) => (await send(token, 'GET', 'auth/me')).status
  // choosePassword hands its own session to setPassword, which spares that one alone. Refresh
  // tokens are checked as well, since a session that could still renew itself would outlive the
  // change.
  expect([await me(here), await me(elsewhere)]).toEqual([200, 401])
  const renew = ({ refreshToken }: { refreshToken: string }) => send('', 'POST', 'auth/refresh', { refreshToken })
  expect([(await renew(here)).status, (await renew(elsewhere)).status]).toEqual([200, 401])
  expect([(await login('guru')).status, (await login('guru', 'rahasia-baru')).status]).toEqual([401, 200])
})

test('with the password ends what its owner has opened as somebody else', async () => {
  const { login, send } = openTrial()
  const { token } = (await login('admin')).data
  const { data } = await send(token, 'POST', 'auth/impersonate-guru', { guruId: 'guru-kepsek' })
  expect(await send(data.token, 'GET', 'auth/me')).toMatchObject({ status: 200 })
  const change = { current_password: 'rahasia', new_password: 'rahasia-baru' }
  // The change is made from the administrator's own session, so that is the one spared. The
  // session opened as the teacher hangs on the same owner and has to end with the old password.
  await send(token, 'POST', 'auth/change-password', change)
  expect(await send(data.token, 'GET', 'auth/me')).toMatchObject({ status: 401 })
})

test('a forgotten password is set through a link that works once', async () => {
  const { send, login, linkFor } = withLinks()
  const reset = await linkFor('guru')
  expect([await reset(), await reset()]).toEqual([200, 422])
  expect(await login('guru', 'rahasia-baru')).toMatchObject({ status: 200 })
  // An unknown address gets the same answer as a known one, so nobody can learn here who has an
  // account.
  expect(await send('', 'POST', 'auth/request-password-reset', { email: 'siapa@x.test' })).toMatchObject({
    status: 200,
  })
})

test('no link is sent for a password that would open nothing', async () => {
  const { ask, mails, school } = openTrial()
  await ask('admin', 'PUT', 'users/guru', { status: 'INACTIVE' })
  // The schools themselves are rows of the shared store, not of their own. One account is switched
  // off here and another belongs to a suspended school, which leaves the pupil as the only one to
  // get mail.
  const shared = school.store.of('system')
  shared.put('tenant', { ...shared.get('tenant', 'samudra')!, status: 'SUSPENDED' })
  for (const email of ['guru@sekolah.test', 'admin@sekolah2.test', 'siswa@sekolah.test'])
    await ask('', 'POST', 'auth/request-password-reset', { email })
  expect(mails.map(([to]) => to)).toEqual(['siswa@sekolah.test'])
})

// Without a name below the platform, localhost and a bare IP address fall back to the first
// school. A name or host that is unknown must not fall back, or visitors would see another
// school's login page.
test.each([
  ['localhost', '', 'cakrawala'],
  ['192.168.1.4', '', 'cakrawala'],
  ['localhost', 'samudra', 'samudra'],
  ['localhost', 'siapa', undefined],
  ['siapa.sch.id', '', undefined],
])('the login page at %s, below the platform "%s", names the school %s', async (host, below, id) => {
  const headers = below ? { 'X-Tenant-Sub': below } : undefined
  const answer = await openTrial().school.app.request(`http://${host}/api/auth/tenant-info`, { headers })
  expect((await answer.json()).data.id).toBe(id)
})

const change = { current_password: 'rahasia', new_password: 'pilihan-sendiri' }
test.each([
  ['the password', 'guru', 'POST', 'auth/change-password', change],
  ['the address', 'guru', 'PUT', 'users/me/email', { new_email: 'baru@sekolah.test', current_password: 'rahasia' }],
  ['the password by the office', 'admin', 'PUT', 'users/guru/reset-password', { new_password: 'dari-kantor' }],
  ['everybody’s by the office', 'admin', 'POST', 'academic/siswa/bulk-generate-accounts', sameForAll()],
])('a change of %s ends the links that were sent before', async (_, who, method, path, body) => {
  const { ask, linkFor } = withLinks()
  const links = [await linkFor('guru'), await linkFor('siswa'), await linkFor('petugas')]
  expect((await ask(who, method, path, body)).status).toBe(200)
  // The links are those of guru, siswa and petugas, in this order. The first three changes concern
  // the teacher and give 422, 200, 200; the last concerns a class to which both others belong and
  // gives 200, 422, 422.
  const isOfPupils = path.includes('siswa')
  expect(await Promise.all(links.map((reset) => reset()))).toEqual(isOfPupils ? [200, 422, 422] : [422, 200, 200])
})

/**
 * The table above calls this while the module loads. As a function declaration it is hoisted; a
 * constant at this place would not be ready yet.
 */
function sameForAll() {
  return { mode: 'CUSTOM', customPassword: 'sama-semua', targetScope: 'KELAS', kelas_id: 'xi-pplg-1' }
}

function withLinks() {
  const trial = openTrial()
  /** What opening somebody's link for a new password answers. */
  async function linkFor(who: string) {
    // The link is read from the latest mail, so links must be asked for one at a time; requests
    // running side by side could pick up each other's token.
    await trial.send('', 'POST', 'auth/request-password-reset', { email: `${who}@sekolah.test` })
    const token = new URL(trial.mails.at(-1)![2]!, 'http://localhost').searchParams.get('token')
    const body = { token, new_password: 'rahasia-baru' }
    // Nothing is spent until the returned function is called. Each call sends the same token,
    // which lets a test open a link late or twice.
    return async () => (await trial.send('', 'POST', 'auth/confirm-password-reset', body)).status as number
  }
  return { ...trial, linkFor }
}

test('whoever has a password from the office chooses another one, but not for an exam with the card', async () => {
  const { ask, login, send, school, records } = openTrial()
  await ask('admin', 'PUT', 'users/guru/reset-password', { new_password: 'dari-kantor' })
  const { token, user } = (await login('guru', 'dari-kantor')).data
  expect(user.must_change_password).toBe(true)
  const choose = async (new_password: string) =>
    (await send(token, 'POST', 'auth/change-password', { current_password: 'dari-kantor', new_password })).status
  const own = { old_password: 'dari-kantor', new_password: 'dari-kantor' }
  // The teacher's own record is a second way to a new password, so it must refuse the one from the
  // office just as the change form does.
  expect((await send(token, 'PUT', 'academic/guru/me', own)).status).toBe(422)
  expect([await choose('dari-kantor'), await choose('pilihan-sendiri')]).toEqual([422, 200])
  expect((await login('guru', 'pilihan-sendiri')).data.user.must_change_password).toBe(false)

  const [pupil] = records.find('academic/siswa', { user_id: 'siswa' })
  const chosen = { mode: 'NISN', targetScope: 'SELECTED', siswa_ids: [pupil!.id] }
  await ask('admin', 'POST', 'academic/siswa/bulk-generate-accounts', chosen)
  // Giving out the NISN as password has marked the account again. A session opened with the card
  // leaves that out, so that no pupil is held up before an exam; the last sign-in shows that the
  // mark itself has stayed.
  const withCard = (await login('PAS-0001', school.accounts.examPin)).data
  expect([withCard.user, (await send(withCard.token, 'GET', 'auth/me')).data]).toMatchObject([
    { must_change_password: false },
    { must_change_password: false },
  ])
  expect((await login(String(pupil!.nisn), String(pupil!.nisn))).data.user.must_change_password).toBe(true)
})

test('teachers change their own record, but how they sign in only with the password', async () => {
  const { ask } = openTrial()
  // The form sends the address each time, so an unchanged one must not ask for the old password. A
  // field that is not the teacher's to set, like max_jp, is passed over without an error.
  const change = (data: object) => ask('guru', 'PUT', 'academic/guru/me', { email: 'guru@sekolah.test', ...data })
  expect(await change({ no_hp: '081200000000', max_jp: 1 })).toMatchObject({
    data: { no_hp: '081200000000', max_jp: null },
  })
  expect(await change({ email: 'baru@sekolah.test' })).toMatchObject({ status: 422 })
  expect(await change({ email: 'baru@sekolah.test', old_password: 'rahasia' })).toMatchObject({ status: 200 })
})

test('the office sets how somebody signs in, and no record keeps the password', async () => {
  const { ask, login, school } = openTrial()
  const account = { email: 'Budi@sekolah.test', password: 'rahasia-baru', status: 'ACTIVE' }
  await ask('tu', 'PUT', 'academic/guru/guru-guru', account)
  expect(await login('budi', 'rahasia-baru')).toMatchObject({ status: 200 })
  const stored = school.store.of('cakrawala').get('academic/guru', 'guru-guru')!
  // Address, password and status travel with the teacher's record but belong to the account. If
  // any of them stayed in the stored row, this list would name it.
  expect(Object.keys(stored).filter((field) => field in account)).toEqual([])
})

test.each([
  ['admin', 'impersonate-guru', 'guru-guru', 200],
  ['admin', 'impersonate-siswa', 'siswa-0001', 200],
  ['kurikulum', 'impersonate-guru', 'guru-guru', 403],
  ['admin@sekolah2.test', 'impersonate-guru', 'guru-guru', 404],
  ['admin', 'impersonate', 'samudra', 403],
  ['support@kelvora.test', 'impersonate', 'samudra', 200],
])('%s: %s of %s answers %i', async (who, action, id, status) => {
  // The id goes out under all three names, so one request body fits every action. A teacher of
  // another school answers 404, as if he did not exist, while a missing right answers 403.
  const answer = await openTrial().ask(who, 'POST', `auth/${action}`, { guruId: id, siswaId: id, tenantId: id })
  expect([answer.status, answer.data?.user.is_impersonated]).toEqual([status, status === 200 || undefined])
})

test('only the platform gives roles that reach beyond one school, or touches those who have them', async () => {
  const { ask, login } = openTrial()
  const person = { email: 'baru@sekolah.test', full_name: 'Pengguna Baru', password: 'rahasia-baru' }
  expect(await ask('admin', 'POST', 'users', { ...person, role: 'SUPERADMIN' })).toMatchObject({ status: 403 })
  expect(await ask('admin', 'POST', 'users', { ...person, role: 'GURU', tenant_id: 'samudra' })).toMatchObject({
    status: 403,
  })
  const { data } = await ask('admin', 'POST', 'users', { ...person, role: 'GURU' })
  expect(await ask('admin', 'PUT', `users/${data.id}`, { role_id: 'role-superadmin' })).toMatchObject({ status: 403 })

  // This sign-in must come before the account is switched off, because afterwards the same address
  // and password are refused.
  const { data: session } = await login(person.email, person.password)
  await ask('admin', 'PUT', `users/${data.id}`, { status: 'INACTIVE' })
  expect(session.user).toMatchObject({ role: { name: 'GURU' } })
  expect(await login(person.email, person.password)).toMatchObject({ status: 401 })
})

test('the platform reaches accounts and posts of any school, a school only its own', async () => {
  const { ask, login } = openTrial()
  const permission_ids = ['sarpras.view']
  const post = 'academic/struktur-organisasi/kurikulum-samudra/permissions'
  expect((await ask('admin', 'PUT', post, { permission_ids })).status).toBe(404)
  expect((await ask('superadmin@kelvora.test', 'PUT', post, { permission_ids })).status).toBe(200)
  // The other school's administrator reads the right back, which shows that the platform's change
  // landed in that school's records and not in its own.
  expect((await ask('admin@sekolah2.test', 'GET', post)).data).toMatchObject([{ permission_id: 'sarpras.view' }])

  const reset = (who: string, id: string) =>
    ask(who, 'PUT', `users/${id}/reset-password`, { new_password: 'rahasia-baru' })
  expect((await reset('admin', 'admin-samudra')).status).toBe(404)
  expect((await reset('superadmin@kelvora.test', 'admin-samudra')).status).toBe(200)
  expect((await login('admin@sekolah2.test', 'rahasia-baru')).status).toBe(200)
})

test('a school registers itself, and its administrator enters once the address is verified', async () => {
  const { send, mails, login } = openTrial()
  const form = {
    tenant_name: 'SMK Harapan',
    tenant_domain: 'harapan',
    admin_full_name: 'Ani',
    admin_email: 'ani@harapan.test',
    admin_password: 'rahasia-baru',
  }
  expect(await send('', 'POST', 'auth/register-tenant', form)).toMatchObject({ status: 200 })
  expect(await send('', 'POST', 'auth/register-tenant', form)).toMatchObject({ status: 409 })
  expect(await login('ani@harapan.test', 'rahasia-baru')).toMatchObject({ status: 401 })
  // Mail programs open a link before its reader does.
  const verify = async () => (await send('', 'GET', mails[0]![2]!.replace('/verify-email', 'auth/verify-email'))).status
  // Unlike a link for a new password, this one must answer well a second time, or the reader would
  // meet an error after his mail program had opened it.
  expect([await verify(), await verify()]).toEqual([200, 200])
  expect((await login('ani@harapan.test', 'rahasia-baru')).data.user).toMatchObject({ role: { name: 'ADMIN' } })
})
