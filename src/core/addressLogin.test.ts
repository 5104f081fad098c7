import { waitFor } from '@testing-library/react'
import { answerOnce, signIn, visit } from '@tests/app'
import { expect, test } from 'vitest'

import { enterByAddress, isSupportSession, restoreSupportSession } from './addressLogin'
import { apiRequest } from './request'
import { useAuthStore } from './session'
import { readSessionKey, rememberMeStorage } from './storage'

const email = () => useAuthStore.getState().user?.email

async function follow(link: string) {
  history.replaceState(null, '', link)
  await enterByAddress()
}

test('support enters a school by a link, and returns to its own session', async () => {
  await signIn('support@kelvora.test')
  const own = readSessionKey('refresh_token')
  const { data: schools } = await apiRequest<{ id: string }[]>('get', '/tenants')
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

test.each([
  ['signing out removes', async () => useAuthStore.getState().logout(), false],
  ['a session that runs out keeps', runOut, true],
])('%s the way back to the support’s own session', async (_, end, isKept) => {
  await signIn('admin@sekolah.test')
  const token = readSessionKey('access_token')
  await useAuthStore.getState().loginAction('support@kelvora.test', 'rahasia')
  await follow(`/login?support_token=${token}`)
  await end()
  expect([email(), isSupportSession()]).toEqual([undefined, isKept])
})

async function runOut() {
  rememberMeStorage.setItem('access_token', 'expired')
  await useAuthStore.getState().loadUser()
}

test('a link leads to the first page of its owner, not of whoever was signed in', async () => {
  await signIn('siswa@sekolah.test')
  const token = readSessionKey('access_token')
  await useAuthStore.getState().loginAction('superadmin@kelvora.test', 'rahasia')
  answerOnce('get', '/auth/me', { delay: 1000 })
  history.replaceState(null, '', `/?quick_token=${token}`)
  const entering = enterByAddress()
  visit(location.pathname)
  await entering
  await waitFor(() => expect(location.pathname).toBe('/dashboard'))
})

test('a link that is no longer valid changes nothing', async () => {
  await signIn('guru@sekolah.test')
  const token = readSessionKey('access_token')
  await follow('/?quick_token=usang')
  expect(location.pathname).toBe('/login') // the bare address may be another site's front page
  expect([email(), readSessionKey('access_token')]).toEqual(['guru@sekolah.test', token])
})
