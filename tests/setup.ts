import { cpus } from 'node:os'

import { onlineManager } from '@tanstack/react-query'
import { cleanup, configure } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import toast from 'react-hot-toast'
import { afterAll, vi } from 'vitest'
import type * as Zustand from 'zustand'

import { resetStores } from './stores.ts'

vi.mock('zustand', async (original) => {
  const [zustand, { noting }] = await Promise.all([original<typeof Zustand>(), import('./stores.ts')])
  return { ...zustand, create: noting(zustand.create), createStore: noting(zustand.createStore) }
})

/** A busy machine may need so long for what else takes a second. */
const LONGEST_WAIT = 60_000
/** Where nothing else is at work for so long, what a test still waits for will not come. */
const LONGEST_STILL = 10_000

/** Milliseconds that the machine has worked, but for this process: it looks for what is awaited. */
function workOfOthers() {
  const { user, system } = process.cpuUsage()
  return cpus().reduce((sum, { times }) => sum + times.user + times.sys, 0) - (user + system) / 1000
}

const { setTimeout: after, setInterval: every } = globalThis
/** The end of a wait, which is told from other timers by its length. */
function endWait(end: () => void) {
  let [before, still, waited] = [workOfOthers(), 0, 0]
  const timer = every(() => {
    const now = workOfOthers()
    if (now - before < 250) still += 500
    before = now
    waited += 500
    if (still < LONGEST_STILL && waited < LONGEST_WAIT) return
    clearInterval(timer)
    end()
  }, 500)
  return timer
}
globalThis.setTimeout = Object.assign(
  (run: () => void, time?: number, ...values: []) =>
    time === LONGEST_WAIT ? endWait(run) : after(run, time, ...values),
  after,
)

const seen = '\u200b'
/** What stands in the topmost dialog, else in the page's content. */
function wordsOf(page: Element) {
  const parts = page.querySelectorAll('#isi, [role=dialog]')
  const walker = document.createTreeWalker(parts[parts.length - 1] ?? page, NodeFilter.SHOW_TEXT)
  const words: string[] = []
  while (walker.nextNode()) words.push(walker.currentNode.textContent ?? '')
  return `There is: ${words.join(' | ').slice(0, 2000)}`
}
configure({
  // A screen's code is loaded inside the first test that opens it.
  asyncUtilTimeout: LONGEST_WAIT,
  // Asked at every look, the page in words would take half the time of a test. The last look, which comes with the
  // message of the one before, tells it.
  getElementError: (message, container) => {
    const isLast = message?.endsWith(seen)
    const told = isLast ? `${message}\n${wordsOf(container)}` : message + seen
    return Object.assign(new Error(told), { name: 'TestingLibraryElementError' })
  },
})

// jsdom loads no pictures, and a print desk would wait for them for ever.
Object.defineProperty(HTMLImageElement.prototype, 'complete', { configurable: true, get: () => true })
// Nor does it give a file an address.
URL.createObjectURL = () => 'blob:file'
URL.revokeObjectURL = () => {}
// Brings a clipboard.
userEvent.setup()

// Files share one page and its modules. The next finds them as the first one did, whichever came before it.
afterAll(async () => {
  cleanup()
  toast.remove()
  vi.restoreAllMocks()
  vi.useRealTimers()
  globalThis.setTimeout = after
  vi.unstubAllEnvs()
  vi.unstubAllGlobals()
  // A screen whose code is cut off on its way would be missing in every later file.
  await vi.dynamicImportSettled()
  resetStores()
  localStorage.clear()
  sessionStorage.clear()
  onlineManager.setOnline(true)
  history.replaceState(null, '', '/')
  document.body.replaceChildren()
  for (const element of [document.documentElement, document.body]) {
    for (const name of element.getAttributeNames()) element.removeAttribute(name)
  }
  // jsdom's own stand on the prototype: these are a test's camera, clipboard or vibration.
  for (const name of Object.getOwnPropertyNames(navigator)) Reflect.deleteProperty(navigator, name)
})
