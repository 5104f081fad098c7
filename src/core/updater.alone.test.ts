/*
 * Follows the phone app's content update from the manifest request through download and restart to
 * the removal of old bundles. The real store and functions of `updater.ts` run against mocked
 * Capacitor plugins and a mocked `fetch`. Before each test bundle 1.5.0 runs and 1.4.0 is on
 * offer; the test then changes the answers it is about. Downloads and restarts go on after the
 * called function has returned, so their results are waited for.
 */
import { waitFor } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { checkForOtaUpdate, cleanupOldBundles, startOtaLifecycle, useOta } from './updater'

vi.mock('./installation', async (original) => ({ ...(await original()), updateAddress: 'https://pembaruan.test' }))

const manifest = { version: '1.4.0', bundle_url: 'https://pembaruan.test/1.4.0.zip', checksum_sha256: 'a1b2' }
/**
 * `vi.mock` factories run before the file's own constants exist, so what they share is hoisted
 * with them.
 */
const shell = vi.hoisted(() => {
  const call = () => vi.fn<(options?: unknown) => Promise<unknown>>()
  return {
    /** As the real ones do, it answers to every name: whoever waits for the plugin itself waits for ever. */
    plugin: <Methods extends object>(methods: Methods) =>
      new Proxy(methods, { get: (own, name) => Reflect.get(own, name) ?? (() => {}) }),
    http: { get: call() },
    updater: {
      current: call(),
      getNextBundle: call(),
      download: call(),
      next: call(),
      list: call(),
      delete: call(),
      addListener: call(),
      notifyAppReady: call(),
      setMultiDelay: call(),
      reload: call(),
    },
    store: new Map<string, string>(),
  }
})
vi.mock('@capacitor/core', () => ({ CapacitorHttp: shell.http }))
vi.mock('@capacitor/app', () => ({ App: shell.plugin({ addListener: async () => {} }) }))
// Its `then` is an empty function too, so a promise that resolves with the plugin itself would
// never settle. Await the module and take the plugin out of it.
vi.mock('@capgo/capacitor-updater', () => ({ CapacitorUpdater: shell.plugin(shell.updater) }))
vi.mock('@capacitor/preferences', () => ({
  Preferences: shell.plugin({
    get: async ({ key }: { key: string }) => ({ value: shell.store.get(key) ?? null }),
    set: async ({ key, value }: { key: string; value: string }) => void shell.store.set(key, value),
  }),
}))

const fresh = useOta.getState()
const web = vi.fn<typeof fetch>()

beforeEach(() => {
  // `true` replaces the state instead of merging. An `isReadyToReload` left by an earlier test
  // would keep the next check from downloading.
  useOta.setState(fresh, true)
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true })
  vi.stubGlobal(
    'fetch',
    web.mockReset().mockImplementation(async () => Response.json({})),
  )
  const { updater, http } = shell
  http.get.mockReset().mockResolvedValue({ status: 200, data: manifest })
  updater.current.mockResolvedValue({ bundle: { id: 'lama', version: '1.5.0' }, native: '1.0.0' })
  updater.getNextBundle.mockResolvedValue(null)
  updater.download.mockReset().mockResolvedValue({ id: 'baru' })
  updater.next.mockReset().mockResolvedValue({})
  updater.addListener.mockResolvedValue({ remove: async () => {} })
})
afterEach(() => vi.unstubAllGlobals())

const settled = () => waitFor(() => expect(useOta.getState().isDownloading).toBe(false))

test('another version, even an older one, is loaded in the background and runs from the next start', async () => {
  const file = `\uFEFF${JSON.stringify(manifest)}\n`
  // A 304 makes `askShell` give undefined, so the manifest comes through `fetch`, where the
  // leading mark must go before parsing.
  shell.http.get.mockResolvedValue({ status: 304 })
  // Each call needs a new Response: a body can be read only once, and the second check asks again.
  web.mockImplementation(async () => new Response(file)) // when the phone's own request brings nothing
  // This is the state just after the download began: `isDownloading` is set before its first
  // await, and without `notify` nothing opens the modal yet.
  expect(await checkForOtaUpdate()).toMatchObject({ hasUpdate: true, isDownloading: true, isModalOpen: false })
  await waitFor(() => expect(useOta.getState()).toMatchObject({ isReadyToReload: true, isModalOpen: true }))
  const { version, bundle_url: url, checksum_sha256: checksum } = manifest
  expect(shell.updater.download).toHaveBeenCalledWith({ version, url, checksum })
  expect(shell.updater.next).toHaveBeenCalledWith({ id: 'baru' })
  // 1.4.0 still differs from 1.5.0, but a bundle that is ready is not loaded twice.
  await checkForOtaUpdate()
  expect(shell.updater.download).toHaveBeenCalledOnce()
})

// Both fail `isComplete`, which throws before the manifest reaches the store, so no download
// begins.
test.each([
  ['code that cannot be checked', { ...manifest, checksum_sha256: '' }, 'Format manifest OTA tidak valid.'],
  ['a manifest without an address', { version: '1.4.0' }, 'Format manifest OTA tidak valid.'],
])('%s is not installed', async (_, answer, error) => {
  shell.http.get.mockResolvedValue({ status: 200, data: answer })
  expect(await checkForOtaUpdate()).toMatchObject({ error, isChecking: false })
  expect(shell.updater.download).not.toHaveBeenCalled()
})

test('a download that does not match its checksum changes nothing and is tried again', async () => {
  // Only the first download fails. It leaves `isReadyToReload` and `isDownloading` false, and the
  // next check loads only when both are.
  shell.updater.download.mockRejectedValueOnce(new Error('Checksum failed'))
  await checkForOtaUpdate()
  await settled()
  expect(useOta.getState()).toMatchObject({ isReadyToReload: false, error: 'Gagal mengunduh pembaruan OTA.' })
  expect(shell.updater.next).not.toHaveBeenCalled()
  await checkForOtaUpdate()
  await waitFor(() => expect(useOta.getState().isReadyToReload).toBe(true))
})

test('new content waits for the next start, and never takes the page from whoever opens the camera', async () => {
  const { updater } = shell
  updater.getNextBundle.mockResolvedValue({ id: 'baru', version: manifest.version })
  for (const call of [updater.notifyAppReady, updater.setMultiDelay, updater.reload]) call.mockResolvedValue(undefined)
  const onStarted = vi.fn<() => Promise<void>>().mockResolvedValue()
  await startOtaLifecycle(onStarted)
  expect(updater.setMultiDelay).toHaveBeenCalledWith({ delayConditions: [{ kind: 'kill' }] })
  await waitFor(() => expect(updater.reload).toHaveBeenCalledOnce())
  // It did not start: the old content goes on.
  await startOtaLifecycle(onStarted)
  // The first start noted `baru` in `sessionStorage` before its reload. The second finds that
  // note, skips the restart and goes on to `onStarted`.
  await waitFor(() => expect(onStarted).toHaveBeenCalledOnce())
  expect(updater.reload).toHaveBeenCalledOnce()
})

test('the running content and the built-in one are never cleaned away', async () => {
  // `current` reports `lama` as running, so of these three only `tua` may go.
  shell.updater.list.mockResolvedValue({ bundles: ['builtin', 'lama', 'tua'].map((id) => ({ id, version: '1' })) })
  shell.updater.delete.mockReset().mockResolvedValue(undefined)
  await cleanupOldBundles()
  expect(shell.updater.delete.mock.calls).toEqual([[{ id: 'tua' }]])
})

test('a browser has nothing to update', async () => {
  vi.stubGlobal('Capacitor', undefined)
  expect(await checkForOtaUpdate(false, true)).toMatchObject({ currentVersion: 'web' })
  expect(web).not.toHaveBeenCalled()
})
