/*
 * Checks that a download is accepted with a binary type or none at all, and refused when it is a
 * web page.
 */
import { signIn } from '@tests/app'
import { expect, test, vi } from 'vitest'

import { superadminBackupsApi } from './api'

test.each([
  ['binary/octet-stream', 'a bundle'],
  ['', 'a bundle'],
  ['text/html', 'Server mengembalikan halaman HTML.'],
])('a download of the type "%s" is %s', async (type, expected) => {
  await signIn()
  vi.stubGlobal('fetch', async () => new Response(new Uint8Array(9), { headers: type ? { 'Content-Type': type } : {} }))
  const read = superadminBackupsApi.downloadJobResult('a')
  // A rejection is turned into its text, so one assertion covers both outcomes.
  expect(await read.then(() => 'a bundle', String)).toContain(expected)
})
