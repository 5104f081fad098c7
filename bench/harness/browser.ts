import { QueryClientProvider } from '@tanstack/react-query'
import { createElement, type ReactNode } from 'react'
import { flushSync } from 'react-dom'
import { createRoot, type Root } from 'react-dom/client'

import { cache } from '@/core/cache'

/** What only the browser's driver can do; run.mjs lends it to the page. */
export const driver = globalThis as unknown as {
  pressKey: (key: string) => Promise<void>
  slowDown: (rate: number) => Promise<void>
}

/** Waits until what has changed is painted. */
export const painted = () => new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)))

let root: Root | undefined

/** Shows this in place of what was shown before, with the application's cache, and answers the element that holds it. */
export async function show(content: ReactNode) {
  const stage = document.getElementById('root')!
  root?.unmount()
  root = createRoot(stage)
  flushSync(() => root!.render(createElement(QueryClientProvider, { client: cache }, content)))
  await document.fonts.ready
  await painted()
  return stage
}

/**
 * Types two keys in turns where the focus is. Fails when one of them draws more than one row again: each row of the
 * sample notes itself in `drawn`, by a getter that only its drawing reads.
 */
export function typingInOneRow(drawn: Set<unknown>, keys = ['7', 'Backspace']) {
  let count = 0
  return async () => {
    drawn.clear()
    const time = await keystroke(keys[count++ % 2]!)
    if (drawn.size !== 1) throw new Error(`A key has drawn ${drawn.size} rows.`)
    return time
  }
}

/** Presses a real key where the focus is, and times it until its effect is painted. */
export async function keystroke(key: string) {
  const timed = new Promise<{ milliseconds: number }>((resolve) => {
    const watch = async ({ timeStamp }: KeyboardEvent) => {
      await painted()
      resolve({ milliseconds: performance.now() - timeStamp })
    }
    addEventListener('keydown', (event) => void watch(event), { capture: true, once: true })
  })
  await driver.pressKey(key)
  return timed
}
