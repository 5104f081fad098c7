/*
 * Checks how print sheets become PDF pages: their order, scale and number, the wait for a settled
 * layout, and what a failure leaves behind. openDesk builds the sheets, and a mocked snapdom
 * stands in for the drawing. Several tests wrap its default drawing to note what it was given and
 * when.
 */
import { catchDownloads, withCapturedSheets } from '@tests/files'
import { expect, test } from 'vitest'

import type { CaptureOptions } from './captureSheets'
import { exportPrintSheetsToPdf } from './exportPrintSheetsToPdf'
import { renderPrintSheetsToPdf } from './renderPrintSheetsToPdf'

/**
 * Builds a desk at half zoom with one sheet per height, its text being that height so that the
 * order can be read back. Each sheet reports a fixed rectangle, since the heights do not come from
 * real layout. It replaces the whole body, so an earlier desk is gone.
 */
function openDesk(...heights: number[]) {
  const desk = document.createElement('div')
  desk.className = 'print-desk-canvas'
  desk.style.zoom = '0.5'
  for (const height of heights) {
    const sheet = Object.assign(document.createElement('div'), { className: 'print-sheet', textContent: `${height}` })
    sheet.getBoundingClientRect = () => new DOMRect(0, 0, 794, height)
    desk.append(sheet)
  }
  document.body.replaceChildren(desk)
  return desk
}

test('sheets are saved in their order at full size, tall ones on several pages', async () => {
  const downloads = catchDownloads()
  const desk = openDesk(1123, 1128, 1685)
  const seen: string[] = []
  const snapdom = withCapturedSheets()
  // Fetched before the mock is replaced. Looked up inside the wrapper, it would be the wrapper
  // itself.
  const draw = snapdom.getMockImplementation()!
  snapdom.mockImplementation((sheet) => {
    seen.push(`${sheet.textContent} at ${desk.style.zoom}`)
    return draw(sheet)
  })
  await exportPrintSheetsToPdf(desk, 'Rekap.pdf')
  expect(seen).toEqual(['1123 at 1', '1128 at 1', '1685 at 1'])
  expect(desk.style.zoom).toBe('0.5')
  expect(downloads[0]!.name).toBe('Rekap.pdf')
  // One page each for 1123 and 1128, and two for 1685. The word boundary keeps the PDF's /Pages
  // node out of the count.
  expect((await downloads[0]!.file.text()).match(/\/Type \/Page\b/g)).toHaveLength(4)
})

test.each<[CaptureOptions['tall'], height: number, pages: number]>([
  ['shrink', 1500, 1],
  ['shrink', 3000, 3],
  ['onePage', 3000, 1],
])('with %s, a sheet %i pixels tall takes %i pages', async (tall, height, pages) => {
  withCapturedSheets()
  expect(await renderPrintSheetsToPdf(openDesk(height), { tall })).toMatchObject({ pageCount: pages })
})

test('a sheet that changes while the layout settles is taken again', async () => {
  catchDownloads()
  const desk = openDesk(1123)
  const seen: string[] = []
  const snapdom = withCapturedSheets()
  const draw = snapdom.getMockImplementation()!
  snapdom.mockImplementation((sheet) => {
    seen.push(sheet.textContent)
    // Changes the sheet just after the first drawing has begun, so that picture is out of date and
    // a second must follow.
    if (seen.length === 1) queueMicrotask(() => sheet.append(' Kepala Sekolah'))
    return draw(sheet)
  })
  await exportPrintSheetsToPdf(desk, 'Rekap.pdf')
  expect(seen).toEqual(['1123', '1123 Kepala Sekolah'])
})

test('a sheet whose picture is still on its way is not taken before the wait is over', async () => {
  catchDownloads()
  const desk = openDesk(1123)
  // This picture never reports that it is complete, so the wait can end by its time limit alone.
  desk.firstElementChild!.append(Object.defineProperty(new Image(), 'complete', { value: false }))
  const snapdom = withCapturedSheets()
  const draw = snapdom.getMockImplementation()!
  let [began, waited] = [0, 0]
  snapdom.mockImplementation((sheet) => ((waited = performance.now() - began), draw(sheet)))
  await exportPrintSheetsToPdf(desk, 'Rekap.pdf', 'portrait', () => (began = performance.now()))
  expect(waited).toBeGreaterThan(100)
})

test('a failed capture saves nothing and leaves the desk as it was', async () => {
  const downloads = catchDownloads()
  const desk = openDesk(1123)
  withCapturedSheets().mockRejectedValueOnce(new Error('Memori habis'))
  await expect(exportPrintSheetsToPdf(desk, 'Rekap.pdf')).rejects.toThrow('Memori habis')
  expect(desk.style.zoom).toBe('0.5')
  // A desk without sheets is an error too, not an empty file.
  await expect(exportPrintSheetsToPdf(openDesk(), 'Rekap.pdf')).rejects.toThrow(/^Tidak ada lembar dokumen/)
  expect(downloads).toEqual([])
})
