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
  expect(after(0, new Error('Failed to fetch'))).toBe(0)
  expect([after(0, missing), after(5, missing), after(11, missing)]).toEqual([1, 1, 2])
})
