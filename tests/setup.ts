import { cpus } from 'node:os'

import { onlineManager } from '@tanstack/react-query'
import { cleanup, configure, getConfig } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import toast from 'react-hot-toast'
import { afterAll, vi, type Mock } from 'vitest'
import type * as Zustand from 'zustand'

import { resetStores } from './stores.ts'

vi.mock('zustand', async (original) => {
  const [zustand, { noting }] = await Promise.all([original<typeof Zustand>(), import('./stores.ts')])
  return { ...zustand, create: noting(zustand.create), createStore: noting(zustand.createStore) }
})

/** On a machine at rest, what a test awaits comes within so many seconds or not at all. */
const WAIT = 10
/** A busy one may need several times as long. */
const MOST_WAITS = 6

/** For how many seconds the machine's processors have worked, all together. */
const work = () => cpus().reduce((sum, { times }) => sum + (times.user + times.sys) / 1000, 0)

/** Looks for what a test awaits, again and again while the machine is busy. */
async function patiently<Found>(look: () => Promise<Found>, waits = MOST_WAITS): Promise<Found> {
  const [start, before] = [process.uptime(), work()]
  try {
    return await look()
  } catch (error) {
    const waited = process.uptime() - start
    if (waited < WAIT) throw error // it failed at once, or has a shorter time of its own
    const isBusy = work() - before > waited * 0.8
    if (isBusy && waits > 1) return patiently(look, waits - 1)
    throw error instanceof Error ? Object.assign(error, { message: `${error.message}\n${wordsOnScreen()}` }) : error
  }
}

/** What stands in the topmost dialog, else in the page's content. */
function wordsOnScreen() {
  const parts = document.querySelectorAll('#isi, [role=dialog]')
  const walker = document.createTreeWalker(parts[parts.length - 1] ?? document.body, NodeFilter.SHOW_TEXT)
  const words: string[] = []
  while (walker.nextNode()) words.push(walker.currentNode.textContent ?? '')
  return `There is: ${words.join(' | ').slice(0, 2000)}`
}

const usual = getConfig()
configure({
  asyncUtilTimeout: WAIT * 1000,
  asyncWrapper: (look) => usual.asyncWrapper(() => patiently(look)),
  // Asked at every look: the whole page, as by default, would take half the time of a test.
  getElementError: (message) => Object.assign(new Error(message ?? ''), { name: 'TestingLibraryElementError' }),
})

// jsdom loads no pictures, and a print desk would wait for them for ever.
Object.defineProperty(HTMLImageElement.prototype, 'complete', { configurable: true, get: () => true })
// Nor does it give a file an address.
URL.createObjectURL = () => 'blob:file'
URL.revokeObjectURL = () => {}
// Brings a clipboard.
userEvent.setup()

// People type more slowly than a test does, and only a reader as fast: see `atReaderSpeed`.
let typedFor = 0
Object.defineProperty(KeyboardEvent.prototype, 'timeStamp', {
  configurable: true,
  get(this: KeyboardEvent) {
    const given = Object.getOwnPropertyDescriptor(Event.prototype, 'timeStamp')!
    const isReader = !!(given.get as Partial<Mock>).mock
    return Number(given.get!.call(this)) + (isReader ? 0 : (typedFor += 100))
  },
})

// Files share one page and its modules. The next finds them as the first one did, whichever came before it.
afterAll(async () => {
  cleanup()
  toast.remove()
  vi.restoreAllMocks()
  vi.useRealTimers()
  configure(usual)
  vi.unstubAllEnvs()
  vi.unstubAllGlobals()
  // A screen whose code is cut off on its way would be missing in every later file.
  await vi.dynamicImportSettled()
  resetStores()
  localStorage.clear()
  sessionStorage.clear()
  onlineManager.setOnline(true)
  delete (globalThis as { __SERVER_TIME_OFFSET__?: number }).__SERVER_TIME_OFFSET__
  history.pushState(null, '', '/') // also drops what lies ahead after a step back
  document.body.replaceChildren()
  for (const element of [document.documentElement, document.body]) {
    for (const name of element.getAttributeNames()) element.removeAttribute(name)
  }
  // jsdom's own stand on the prototype: these are a test's camera, clipboard or vibration.
  for (const name of Object.getOwnPropertyNames(navigator)) Reflect.deleteProperty(navigator, name)
})
