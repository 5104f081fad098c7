/*
 * Takes the session store through logins, logouts and borrowed identities, and compares its state
 * with what lies in the browser's storage. Most tests sign in first, act through one of the
 * store's actions and then read both sides. Some replace `fetch`, to answer with fixed people or
 * to hold an answer back. The last ones look at user records alone: at lists that arrive as null,
 * and at the difference between opening a page and holding its right.
 */
import { waitFor } from '@testing-library/react'
import { openNewSchool, signIn } from '@tests/app'
import { expect, test, vi } from 'vitest'

import { rightsOf, userHasCapability, type Capability } from './auth'
import { authApiModule } from './authApi'
import { apiRequest } from './request'
import { roleFlagsOf } from './roles'
import { hasChosenServer } from './server'
import { useAuthStore, type SessionUser } from './session'
import { readSessionKey, saveTokens } from './storage'

/**
 * Reads the state afresh at each call. Values taken out earlier, such as `admin` or `token`, stay
 * as they were and serve for comparison.
 */
const session = useAuthStore.getState
const keys = ['access_token', 'refresh_token', 'tenant_id', 'auth-storage']
/**
 * Keeps the order of `keys`, so a storage that holds them all gives a list equal to `keys`.
 */
const held = (storage: Storage) => keys.filter((key) => storage.getItem(key))

test('whoever is not to be remembered leaves nothing behind in the browser', async () => {
  await signIn()
  expect([held(localStorage), held(sessionStorage)]).toEqual([keys, []])
  // The page was opened by the server's number: the school's own name may lead elsewhere.
  expect(hasChosenServer()).toBe(false)

  // The last argument turns remembering off: the four keys must leave localStorage, where the
  // first sign-in put them, and appear in sessionStorage.
  await session().loginAction('guru@sekolah.test', 'rahasia', undefined, false)
  expect([held(localStorage), held(sessionStorage)]).toEqual([[], keys])
  expect(session()).toMatchObject({ isAuthenticated: true, token: readSessionKey('access_token') })

  session().logout()
  expect(session()).toMatchObject({ isAuthenticated: false, user: null, token: null, tenantId: null })
  localStorage.removeItem('kelvora_remember_me')
})

test('a refused login changes nothing but the error', async () => {
  await signIn()
  const { user, token } = session()
  await expect(session().loginAction('guru@sekolah.test', 'salah')).rejects.toThrow(/salah/)
  // The user and token are those from before the attempt; of the error it only matters that it has
  // some text.
  expect(session()).toMatchObject({ user, token, isLoading: false, error: expect.stringMatching(/\w/) })
})

test('an administrator acts as two people in turn and returns as themselves', async () => {
  await signIn()
  const { user: admin, token } = session()
  const answer = (name: string, tokens: object) =>
    Response.json({ success: true, data: { user: person(name), ...tokens } })
  const person = (name: string): SessionUser => ({ ...admin!, id: name, role: { name: 'GURU' } })
  const fetch = vi.spyOn(globalThis, 'fetch')
  // The path picks the person. Any other request is answered with the administrator's own record.
  fetch.mockImplementation(async (url) =>
    (url as URL).pathname.includes('impersonate-guru')
      ? answer('guru', { token: 'g' })
      : (url as URL).pathname.includes('impersonate-siswa')
        ? answer('siswa', { token: 's', refreshToken: 'sr' })
        : Response.json({ success: true, data: { ...admin } }),
  )
  await session().impersonateGuruAction('1')
  // Without a refresh token of the teacher's own, the administrator's must not renew this session.
  expect([readSessionKey('access_token'), readSessionKey('refresh_token')]).toEqual(['g', null])
  // Starts while the teacher is still borrowed. The way back has to survive this second change, as
  // the return must lead to the administrator and not to the teacher.
  await session().impersonateSiswaAction('2')
  expect(session()).toMatchObject({ user: { id: 'siswa' }, isImpersonating: true, refreshToken: 'sr' })

  await session().revertImpersonationAction()
  expect(session()).toMatchObject({ user: { id: admin!.id }, token, isImpersonating: false })
})

test('an administrator whose token has run out meanwhile finds the way back, and leaves none behind', async () => {
  openNewSchool()
  await session().loginAction('admin@sekolah.test', 'rahasia', undefined, false)
  const { user: admin } = session()
  // Only the access token is spoiled; the refresh token is handed over again, so that a renewal
  // stays possible.
  saveTokens({ token: 'expired', refreshToken: readSessionKey('refresh_token') })
  await session().impersonateSiswaAction('siswa-0001')
  // The login was for this tab alone, so a refresh token may not turn up in localStorage under any
  // key. Searching all of it as one text finds it inside a larger entry, too.
  expect(JSON.stringify(localStorage)).not.toContain('refreshToken')
  await session().revertImpersonationAction()
  expect(session().user).toEqual(admin)
  localStorage.removeItem('kelvora_remember_me')
})

test('a borrowed session that runs out leads back to its borrower', async () => {
  await signIn()
  await session().impersonateSiswaAction('siswa-0001')
  saveTokens({ token: 'expired' })
  // The request that meets the expired token still fails, with a message about the session; the
  // return to the administrator does not hide that from the caller.
  await expect(apiRequest('get', '/auth/me')).rejects.toThrow(/[Ss]esi/)
  expect(session()).toMatchObject({ user: { email: 'admin@sekolah.test' }, isImpersonating: false })
})

test('who signs in for the whole browser replaces whoever was here for one tab alone', async () => {
  openNewSchool()
  await session().loginAction('admin@sekolah.test', 'rahasia', undefined, false)
  // In another tab, a teacher signs in, and later out.
  const { data } = await authApiModule.login('guru@sekolah.test', 'rahasia')
  localStorage.removeItem('kelvora_remember_me')
  localStorage.setItem('auth-storage', JSON.stringify({ state: { user: data.user }, version: 0 }))
  // Browsers send storage events only to the other tabs, so the test dispatches them itself. The
  // user arrives before the token, each with its own event, and the store must end up with both.
  dispatchEvent(new StorageEvent('storage', { key: 'auth-storage' }))
  localStorage.setItem('access_token', data.token)
  dispatchEvent(new StorageEvent('storage', { key: 'access_token' }))
  await waitFor(() => expect(session()).toMatchObject({ user: { id: 'guru' }, token: data.token }))
  localStorage.clear()
  // A null key is how a browser reports `clear()`, which concerns no single key.
  dispatchEvent(new StorageEvent('storage', { key: null }))
  await waitFor(() => expect(session()).toMatchObject({ isAuthenticated: false, user: null }))
})

test('an answer about the user before is not taken for the one who has come since', async () => {
  await signIn()
  const { user } = session()
  let answer!: (response: Response) => void
  // Holds back only the next request. `answer` releases it after the logout, so the reply arrives
  // when its user has already gone.
  vi.spyOn(globalThis, 'fetch').mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  const loading = session().loadUser()
  session().logout()
  answer(Response.json({ success: true, data: user }))
  await loading
  expect(session()).toMatchObject({ isAuthenticated: false, user: null })
})

test('a user whose lists arrive as null is one without them', () => {
  // The types allow no null here; `as never` lets it through, as JSON from a server could bring
  // it.
  session().enter({ token: 't', user: { ...person('ADMIN'), capabilities: null as never, siswa_id: null as never } })
  expect(roleFlagsOf(session().user, () => false)).toMatchObject({ isSiswa: false, isWaliKelas: false })
})

/**
 * The test above can use this constant because its callback runs only after the whole module has
 * been evaluated.
 */
const person = (role: string, rights: Partial<SessionUser> = {}): SessionUser => ({
  id: '1',
  role: { name: role },
  ...rights,
})

// The first result is that of `userHasCapability`, the second that of `rightsOf`. They part for an
// ADMIN without listed rights, who may open the page but does not hold the right, and for a
// SUPERADMIN whose tenant is a school and not "system". Rights in `permissions` may come as a JSON
// list or as names between commas, with blanks around them ignored; a JSON object grants nothing
// by its keys.
test.each([
  ['ADMIN', {}, 'rapor.manage', true, false],
  ['SISWA', {}, 'cbt.exam.take', true, false],
  ['SISWA', {}, 'rapor.manage', false, false],
  ['GURU', { capabilities: ['rapor.manage'] }, 'rapor.manage', true, true],
  ['GURU', { permissions: '["rapor.manage"]' }, 'rapor.manage', true, true],
  ['GURU', { permissions: 'a, ,rapor.manage ' }, 'rapor.manage', true, true],
  ['GURU', { permissions: '{"rapor.manage":1}' }, 'rapor.manage', false, false],
  ['SUPERADMIN', { tenant_id: 'system' }, 'rapor.manage', true, true],
  ['SUPERADMIN', { tenant_id: 'a-school' }, 'rapor.manage', true, false],
] satisfies [string, object, Capability, boolean, boolean][])(
  '%s with %j may open %s: %s, may do it: %s',
  (role, rights, code, opens, does) => {
    const user = person(role, rights)
    expect([userHasCapability(user, code), rightsOf(user).can(code)]).toEqual([opens, does])
  },
)
