import { expect, onTestFinished, test, vi } from 'vitest'

import { getServerOrigin } from './server'

test.each([
  ['', 'https://app.kelvora.test'],
  [' SMKcakrawala ', 'https://smkcakrawala.kelvora.test'],
  ['HTTPS://Absen.SMKN7.sch.id/', 'https://absen.smkn7.sch.id'],
  ['192.168.1.5:8080', 'https://192.168.1.5:8080'],
  ['10.0.2.2:3000', 'http://10.0.2.2:3000'],
  ['dev', 'https://dev.kelvora.test'],
])('a phone that was told %o asks %s, a browser on the server itself always that one', (stored, origin) => {
  onTestFinished(() => {
    vi.unstubAllGlobals()
    localStorage.clear()
  })
  localStorage.clear()
  localStorage.setItem('kelvora_custom_server_domain', stored)
  expect(getServerOrigin()).toBe(location.origin)
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true })
  expect(getServerOrigin()).toBe(origin)
})
