import { snapdom } from '@zumer/snapdom'
import type { ReactNode } from 'react'

import { captureSheets, findSheets } from '@/print/capture/captureSheets'

import { show } from '../harness/browser.ts'
import type { Benchmark } from '../harness/measure.ts'

/** The same images, with no PDF around them. */
async function bareImages(stage: HTMLElement) {
  for (const sheet of findSheets(stage)) {
    const canvas = await (await snapdom(sheet, { backgroundColor: '#ffffff' })).toCanvas({ scale: 2, dpr: 1 })
    await new Promise((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.9))
  }
}

/** Saving these sheets as a PDF costs little more than drawing them. */
export function againstBareCapture(title: string, sheets: ReactNode): Benchmark {
  const timed = (capture: (stage: HTMLElement) => Promise<unknown>) => () => async () => {
    // New sheets each time: the renderer remembers those it has seen.
    const stage = await show(sheets)
    const start = performance.now()
    await capture(stage)
    return { milliseconds: performance.now() - start }
  }
  return {
    title,
    goal: 1.1,
    against: 'the bare image renderer',
    runs: 1,
    ours: timed(captureSheets),
    reference: timed(bareImages),
  }
}
