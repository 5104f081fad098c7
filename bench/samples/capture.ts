import { snapdom } from '@zumer/snapdom'
import type { ReactNode } from 'react'

import { captureSheets, findSheets, type CaptureOptions } from '@/print/capture/captureSheets'

import { show } from '../harness/browser.ts'
import type { Benchmark } from '../harness/measure.ts'

/** The same images, with no PDF around them. */
async function bareImages(sheets: HTMLElement[], { scale = 2, quality = 0.9 }: CaptureOptions) {
  for (const sheet of sheets) {
    const canvas = await (await snapdom(sheet, { backgroundColor: '#ffffff', scale, dpr: 1 })).toCanvas()
    await new Promise((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
  }
}

async function ourPdf(sheets: HTMLElement[], options: CaptureOptions, stage: HTMLElement) {
  let told = 0
  await captureSheets(stage, { ...options, sheets, onProgress: () => told++ })
  if (told !== sheets.length) throw new Error(`Progress was told for ${told} of ${sheets.length} sheets.`)
}

/** Saving these sheets as a PDF costs little more than drawing them. */
export function againstBareCapture(title: string, paper: ReactNode, options: CaptureOptions = {}): Benchmark {
  const timed = (capture: typeof ourPdf) => () => async (isWarmUp?: boolean) => {
    // New sheets each time: the renderer remembers those it has seen.
    const stage = await show(paper)
    const sheets = findSheets(stage).slice(0, isWarmUp ? 2 : undefined)
    const start = performance.now()
    await capture(sheets, options, stage)
    return { milliseconds: performance.now() - start }
  }
  return {
    title,
    goal: 1.1,
    against: 'the bare image renderer',
    runs: 1,
    ours: timed(ourPdf),
    reference: timed(bareImages),
  }
}
