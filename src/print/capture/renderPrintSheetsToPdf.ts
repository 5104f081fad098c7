import { readAsDataUrl } from '@/core/files'
import { Failure } from '@/core/request'
import { sanitizePdfFileName } from '@/print/preview/fileName'

import { captureSheets, type CaptureOptions } from './captureSheets'

type Options = Pick<CaptureOptions, 'orientation' | 'scale' | 'tall' | 'onProgress'> & { fileName?: string }

/** Makes an A4 PDF of the sheets inside an element, one page for each that can be read there, and hands it back in place of saving it. */
export async function renderPrintSheetsToPdf(root: HTMLElement | null | undefined, options: Options = {}) {
  if (!root) throw new Failure('Area kanvas dokumen tidak ditemukan untuk dikonversi ke PDF.')
  const { fileName, tall = 'shrink', ...capture } = options
  const sheets = sheetsIn(root)
  if (!sheets.length) throw new Failure('Lembar dokumen cetak (.print-sheet) tidak ditemukan.')
  const { blob, pageCount } = await captureSheets(root, { ...capture, sheets, tall })
  const base64 = await readPdfAsBase64(blob)
  return { blob, base64, sizeBytes: blob.size, pageCount, fileName: sanitizePdfFileName(fileName) }
}

const marks = ['.print-sheet', '.page-card', '[data-print-sheet="true"]']

export function sheetsIn(root: HTMLElement) {
  for (const mark of marks) {
    const sheets = root.matches(mark) ? [root] : [...root.querySelectorAll<HTMLElement>(mark)]
    if (sheets.length) return sheets
  }
  // Of several unmarked blocks, the first would be only the letterhead.
  const content = root.childElementCount > 1 ? root : root.firstElementChild
  const canvas = root.querySelector('#print-desk-canvas-area') ?? content
  return canvas instanceof HTMLElement ? [canvas] : []
}

export async function readPdfAsBase64(pdf: Blob) {
  const address = await readAsDataUrl(pdf).catch(() => {
    throw new Failure('Gagal membaca data binary dokumen PDF.')
  })
  return address.slice(address.indexOf(',') + 1)
}
