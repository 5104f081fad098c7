/*
 * Drives `reloadForMissingCode` with a faked clock, network and location, and counts what follows.
 * The first test counts requests, because an accepted error asks the server once before anything
 * else happens; the second lets the server answer and counts the reloads.
 */
import { expect, test, vi } from 'vitest'

import { reloadForMissingCode } from './reload'

const missing = new TypeError('Failed to fetch dynamically imported module: /assets/KelasRegister.js')

test('missing code loads the page again, at most once in ten seconds', () => {
  sessionStorage.clear()
  vi.spyOn(console, 'warn').mockReturnValue()
  // Before the page is given up, the server is asked whether it is there.
  const asked = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  const now = vi.spyOn(Date, 'now')
  const after = (seconds: number, error: unknown) => {
    now.mockReturnValue(1_800_000_000_000 + seconds * 1000)
    reloadForMissingCode(error)
    return asked.mock.calls.length
  }
  // Without a word about modules or chunks the error is turned away before the time is stored, so
  // the next call at 0 seconds still counts as the first.
  expect(after(0, new Error('Failed to fetch'))).toBe(0)
  // The stamp is set at 0 seconds: 5,000 ms later is within the limit, 11,000 ms later is past it.
  expect([after(0, missing), after(5, missing), after(11, missing)]).toEqual([1, 1, 2])
})

test('but never over what is not saved', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response())
  const reload = vi.fn<() => void>()
  vi.stubGlobal('location', { origin: location.origin, reload })
  const fail = async () => {
    sessionStorage.clear()
    reloadForMissingCode(missing)
    // The reload is decided only after the awaited fetch; a timer's turn lets those promises
    // settle before the count.
    await new Promise((resolve) => setTimeout(resolve))
    return reload.mock.calls.length
  }
  const hold = (event: Event) => event.preventDefault()
  addEventListener('beforeunload', hold)
  expect(await fail()).toBe(0)
  removeEventListener('beforeunload', hold)
  expect(await fail()).toBe(1)
})
