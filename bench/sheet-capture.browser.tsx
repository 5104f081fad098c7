import { snapdom } from '@zumer/snapdom'

import { captureSheets, findSheets } from '@/print/capture/captureSheets'
import { PrintDocumentSheet } from '@/print/desk/PrintDocumentSheet'

import { show } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

const upTo = (length: number) => Array.from({ length }, (_, place) => place + 1)

const sheets = upTo(12).map((page) => (
  <PrintDocumentSheet key={page} pageNumber={page}>
    <table className="w-full">
      <tbody>
        {upTo(36).map((row) => (
          <tr key={row} className="*:border *:px-1">
            <td>{row}</td>
            <td>Muhammad Rizky Ramadhan</td>
            {upTo(6).map((column) => (
              <td key={column}>{60 + ((page * row * column) % 40)}</td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  </PrintDocumentSheet>
))

/** The same images, with no PDF around them. */
async function bareImages(stage: HTMLElement) {
  for (const sheet of findSheets(stage)) {
    const canvas = await (await snapdom(sheet, { backgroundColor: '#ffffff' })).toCanvas({ scale: 2, dpr: 1 })
    await new Promise((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.9))
  }
}

const timed = (capture: (stage: HTMLElement) => Promise<unknown>) => () => async () => {
  // New sheets each time: the renderer remembers those it has seen.
  const stage = await show(sheets)
  const start = performance.now()
  await capture(stage)
  return { milliseconds: performance.now() - start }
}

export default {
  title: 'Capturing 12 class lists',
  goal: 1.1,
  against: 'the bare image renderer',
  runs: 1,
  ours: timed(captureSheets),
  reference: timed(bareImages),
} satisfies Benchmark
