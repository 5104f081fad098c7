/*
 * Checks which server gets the requests, given what is stored on the device, where the page came
 * from and whether it runs as a phone app. Storage and stubbed globals are put back after each
 * case, since the origin is worked out anew from them at every call.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { getServerOrigin, rememberServer, saveCustomServerDomain } from './server'

test.each([
  ['', 'https://app.kelvora.test'],
  [' SMK Cakrawala ', 'https://smkcakrawala.kelvora.test'],
  ['HTTPS://Absen.SMKN7.sch.id/', 'https://absen.smkn7.sch.id'],
  ['https://absen.smkn7.sch.id/login?from=siswa', 'https://absen.smkn7.sch.id'],
  ['192.168.1.5:8080', 'https://192.168.1.5:8080'],
  ['10.0.2.2:3000', 'http://10.0.2.2:3000'],
  ['dev', 'https://dev.kelvora.test'],
  ['smkn7.sch.id:x', 'https://app.kelvora.test'], // no address at all
])('a phone that was told %o asks %s, a browser on the server itself always that one', (stored, origin) => {
  onTestFinished(() => {
    vi.unstubAllGlobals()
    localStorage.clear()
  })
  localStorage.clear()
  localStorage.setItem('kelvora_custom_server_domain', stored)
  // A local page answers with its own origin before the stored text is even read.
  expect(getServerOrigin()).toBe(location.origin)
  // From here on the same stored text is judged as on a phone.
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true })
  expect(getServerOrigin()).toBe(origin)
})

test.each([
  ['app.kelvora.test', '', 'https://cakrawala.kelvora.test'],
  ['sekolah.example', '', 'https://sekolah.example'],
  ['192.168.1.5', '', 'https://192.168.1.5'],
  ['sekolah.example', 'samudra', 'https://samudra.kelvora.test'],
])('a page at %s whose user has chosen "%s" asks %s after a login', (hostname, chosen, origin) => {
  onTestFinished(() => {
    vi.unstubAllGlobals()
    localStorage.clear()
  })
  vi.stubGlobal('location', { hostname, origin: `https://${hostname}` })
  localStorage.setItem('kelvora_custom_server_domain', chosen)
  rememberServer('cakrawala')
  expect(getServerOrigin()).toBe(origin)
})

test('what can be no address is not kept as the server', async () => {
  // The port "x" makes the address unreadable, so the function returns before it asks the network
  // or stores anything.
  expect(await saveCustomServerDomain('smkn7.sch.id:x')).toMatchObject({ success: false })
  expect(localStorage.getItem('kelvora_custom_server_domain')).toBeNull()
})
