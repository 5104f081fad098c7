import { cleanup, configure } from '@testing-library/react'
import { afterAll, vi } from 'vitest'

configure({
  // A screen's code is loaded inside the first test that opens it.
  asyncUtilTimeout: 30_000,
  // The page in words would be written anew at every look for what is not there yet: half the time of a test.
  getElementError: (message) => Object.assign(new Error(message ?? ''), { name: 'TestingLibraryElementError' }),
})

// jsdom loads no pictures, and a print desk would wait for them for ever.
Object.defineProperty(HTMLImageElement.prototype, 'complete', { configurable: true, get: () => true })

// Files share one page: the next begins with an empty one, at the real time.
afterAll(async () => {
  cleanup()
  localStorage.clear()
  vi.useRealTimers()
  // A screen whose code is cut off on its way would be missing in every later file.
  await vi.dynamicImportSettled()
}, 60_000)
