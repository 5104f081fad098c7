/*
 * Tests when a telemetry report is sent and what it contains, with the Capacitor plugins replaced
 * by fixed answers. The first test turns the browser into a phone app halfway and then raises the
 * bundle version, so its steps depend on their order. The posted requests are compared at the end.
 */
import { requests, signIn } from '@tests/app'
import { afterEach, expect, test, vi } from 'vitest'

import { useAuthStore } from '@/core/session'

import { sendStudentAppTelemetryPing, sendUniversalAppTelemetryPing } from './writes'

/**
 * Hoisted because `vi.mock` is moved above the imports and its factory needs this object. The test
 * changes the version in place, and the mock hands out the same object.
 */
const running = vi.hoisted(() => ({ bundle: { id: 'a', version: '1.4.0' }, native: '1.0.0' }))
vi.mock('@capgo/capacitor-updater', () => ({ CapacitorUpdater: { current: async () => running } }))
vi.mock('@capacitor/core', () => ({ Capacitor: { getPlatform: () => 'android' } }))
vi.mock('@capacitor/app', () => ({ App: { getInfo: async () => ({ version: '2.1' }) } }))
vi.mock('@capacitor/preferences', () => ({
  Preferences: { get: async () => ({ value: null }), set: async () => {} },
}))

// Without this, the remembered time and version, or the stubbed phone, would carry over into the
// next test.
afterEach(() => {
  vi.unstubAllGlobals()
  localStorage.clear()
  sessionStorage.clear()
})

test("a student's phone reports itself once, and again with a new version", async () => {
  await signIn('siswa@sekolah.test')
  expect(await sendStudentAppTelemetryPing()).toBe(false) // a browser is no phone app
  expect(await sendStudentAppTelemetryPing(true)).toBe(true)

  vi.stubGlobal('Capacitor', { isNativePlatform: () => true })
  localStorage.setItem('kelvora_custom_server_domain', location.host)
  // Sent although the forced report was only just remembered: the versions went from those of the
  // browser to `2.1::1.4.0`.
  expect(await sendStudentAppTelemetryPing()).toBe(true)
  expect(await sendStudentAppTelemetryPing()).toBe(false)
  running.bundle.version = '1.5.0'
  expect(await sendStudentAppTelemetryPing()).toBe(true)

  // Five calls, three reports: the two that returned false posted nothing.
  const reports = requests('post', '/academic/siswa/telemetry').map(({ body }) => body)
  expect(reports).toMatchObject([
    { is_installed: false, ota_version: 'web' },
    { is_installed: true, platform: 'android', app_version: '2.1', ota_version: '1.4.0' },
    { is_installed: true, app_version: '2.1', ota_version: '1.5.0' },
  ])
  expect(new Set(reports.map((report) => (report as { device_uuid: string }).device_uuid)).size).toBe(1)
})

test('teachers are known by their record, and nobody else reports', async () => {
  await signIn('guru@sekolah.test')
  const { user } = useAuthStore.getState()
  // The role is not GURU here, so it is `guru_id` alone that makes this user a teacher.
  expect(await sendUniversalAppTelemetryPing({ ...user!, role: { name: 'STAF' }, guru_id: 'guru-001' }, true)).toBe(
    true,
  )
  expect(requests('post', '/academic/guru/telemetry')).toHaveLength(1)
  expect(await sendUniversalAppTelemetryPing({ id: 'x', role: { name: 'ADMIN' } }, true)).toBe(false)
})
