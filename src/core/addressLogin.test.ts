/*
 * Follows login links from the address to the session they lead to, and checks what is left in the
 * store and in the browser's storage. A test usually signs somebody in, notes their token, signs
 * in as somebody else and then enters by a link with the first token. That order matters: a token
 * has to be read before the next login replaces it. The rest concerns the way back to the
 * support's own session, and when it has to vanish.
 */
import { waitFor } from '@testing-library/react'
import { answerOnce, signIn, visit } from '@tests/app'
import { expect, test, vi } from 'vitest'

import { enterByAddress, isSupportSession, keepSupportSession, restoreSupportSession } from './addressLogin'
import { apiRequest } from './request'
import { readImpersonationBackup, useAuthStore } from './session'
import { readSessionKey, rememberMeStorage } from './storage'

const email = () => useAuthStore.getState().user?.email

/**
 * Puts the link into the address without loading a page, then waits for the login to end, so that
 * what follows sees its outcome.
 */
async function follow(link: string) {
  history.replaceState(null, '', link)
  await enterByAddress()
}

test('support enters a school by a link, and returns to its own session', async () => {
  await signIn('support@kelvora.test')
  // Noted to prove that the return brings back this very token, which is absent during the visit.
  const own = readSessionKey('refresh_token')
  const { data: schools } = await apiRequest<{ id: string }[]>('get', '/tenants')
  // Needs a tenant besides `system` in the test data, or the destructuring throws.
  const { id: tenantId } = schools.find(({ id }) => id !== 'system')!
  const { data } = await apiRequest<{ token: string }>('post', '/auth/impersonate', { data: { tenantId } })

  await follow(`/login?support_token=${data.token}`)
  expect(location.search).toBe('')
  // With the agent's refresh token, the school's session would in time become the agent's again.
  expect([email(), readSessionKey('refresh_token')]).toEqual(['admin@sekolah.test', null])

  await follow(`/login?support_token=${data.token}`) // once more: the way home stays the first session
  restoreSupportSession()
  expect([email(), readSessionKey('refresh_token')]).toEqual(['support@kelvora.test', own])
  expect(isSupportSession()).toBe(false)
})

// The last column tells whether the way back is still there afterwards; the user is gone in both
// cases. `runOut` can be named above its place because function declarations are hoisted.
test.each([
  ['signing out removes', async () => useAuthStore.getState().logout(), false],
  ['a session that runs out keeps', runOut, true],
])('%s the way back to the support’s own session', async (_, end, isKept) => {
  await signIn('admin@sekolah.test')
  // An ordinary token will do for a support link: the name of the parameter, not the token, makes
  // it a visit.
  const token = readSessionKey('access_token')
  await useAuthStore.getState().loginAction('support@kelvora.test', 'rahasia')
  await follow(`/login?support_token=${token}`)
  await end()
  expect([email(), isSupportSession()]).toEqual([undefined, isKept])
})

test('a link names no server, and signing out forgets the one that a login has named', async () => {
  await signIn('admin@sekolah2.test')
  const token = readSessionKey('access_token')
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  // A function, since the pair is read twice: after the link the second key still holds a server,
  // after signing out neither does.
  const named = () => [localStorage.getItem('kelvora_custom_server_domain'), readSessionKey('kelvora_login_server')]
  await follow(`/login?quick_token=${token}`)
  expect([email(), ...named()]).toEqual(['admin@sekolah2.test', null, 'cakrawala.kelvora.test'])
  useAuthStore.getState().logout()
  expect(named()).toEqual([null, null])
})

const pupil = 'siswa@sekolah.test'
// The third way in is the subtle one. A support link normally keeps the session before it, but
// here that one has run out, so `keepSupportSession` finds no access token and removes the record.
test.each<[string, (token: string) => Promise<void>]>([
  ['with the password', () => useAuthStore.getState().loginAction(pupil, 'rahasia')],
  ['by a quick link', (token) => follow(`/login?quick_token=${token}`)],
  ['by a link that says it is the support’s', (token) => follow(`/login?support_token=${token}`)],
])('whoever signs in anew %s finds no way back into another’s account', async (_, enter) => {
  await signIn(pupil)
  const token = readSessionKey('access_token')!
  await useAuthStore.getState().loginAction('support@kelvora.test', 'rahasia')
  const { data } = await apiRequest<{ token: string }>('post', '/auth/impersonate', { data: { tenantId: 'cakrawala' } })
  await follow(`/login?support_token=${data.token}`)
  // Plants the other kind of way back too, so that both are there before the new login and both
  // must be gone after it.
  localStorage.setItem('kelvora_original_admin_session', JSON.stringify({ token: 'admin' }))
  expect([isSupportSession(), !!readImpersonationBackup()]).toEqual([true, true])
  // Removes just the tokens, as signing out would clear the very records this test is about.
  for (const key of ['access_token', 'refresh_token']) rememberMeStorage.removeItem(key) // run out

  await enter(token)
  expect([email(), isSupportSession(), readImpersonationBackup()]).toEqual([pupil, false, null])
})

test('the support’s own token goes to no other server', async () => {
  await signIn('support@kelvora.test')
  // Writes the record directly, with the current server in it, so no link is needed.
  keepSupportSession()
  const sent = vi.spyOn(globalThis, 'fetch')
  // Looks at the headers of the latest `fetch` alone, so each call judges its own request.
  const isSent = async () => {
    await apiRequest('get', '/auth/me')
    return new Headers(sent.mock.lastCall![1]!.headers).has('X-Support-Token')
  }
  expect(await isSent()).toBe(true)
  const session = JSON.parse(localStorage.getItem('support_auth_state')!)
  // Changes nothing but the server's name. The token is still in the record, and yet the header
  // has to disappear.
  localStorage.setItem('support_auth_state', JSON.stringify({ ...session, server: 'https://lain.test' }))
  expect(await isSent()).toBe(false)
  // A record of another server is read as empty, so the return ends in a logout instead of a
  // login.
  restoreSupportSession()
  expect(email()).toBe(undefined)
})

/**
 * Ends a session without anybody signing out: the stored token is replaced by a worthless one, and
 * loading the user then fails.
 */
async function runOut() {
  rememberMeStorage.setItem('access_token', 'expired')
  await useAuthStore.getState().loadUser()
}

test('a link leads to the first page of its owner, not of whoever was signed in', async () => {
  await signIn('siswa@sekolah.test')
  const token = readSessionKey('access_token')
  await useAuthStore.getState().loginAction('superadmin@kelvora.test', 'rahasia')
  // Holds back the answer about the link's owner, so that the router is already running while the
  // superadmin is still the one signed in.
  answerOnce('get', '/auth/me', { delay: 1000 })
  history.replaceState(null, '', `/?quick_token=${token}`)
  const entering = enterByAddress()
  // The address has changed by now: `enterByAddress` turns "/" into "/login" before it first
  // waits, so this visits the login page.
  visit(location.pathname)
  await entering
  await waitFor(() => expect(location.pathname).toBe('/dashboard'))
})

// The session survives because `enter` is reached only after the server has named the token's
// owner.
test('a link that is no longer valid changes nothing', async () => {
  await signIn('guru@sekolah.test')
  const token = readSessionKey('access_token')
  await follow('/?quick_token=usang')
  expect(location.pathname).toBe('/login') // the bare address may be another site's front page
  expect([email(), readSessionKey('access_token')]).toEqual(['guru@sekolah.test', token])
})
