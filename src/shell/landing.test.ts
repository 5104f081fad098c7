/*
 * Checks where each of three host names leads, with a session and without one.
 */
import { signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { useAuthStore } from '@/core/session'

import { landingPath } from './landing'

test.each([
  ['kelvora.test', '/home'],
  ['app.kelvora.test', '/register-tenant'],
  ['cakrawala.kelvora.test', '/login'],
])('%s leads visitors to %s, and whoever is signed in to their own first page', async (host, page) => {
  // Signing in has to come first: the session decides before the host does, and only after logging
  // out does the host count.
  await signIn('guru@sekolah.test')
  expect(landingPath(host)).toBe('/login')
  useAuthStore.getState().logout()
  expect(landingPath(host)).toBe(page)
})
