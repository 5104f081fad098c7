import { saveFile } from '@/core/files'
import { Failure } from '@/core/request'
import type { Orientation } from '@/print/preview/zoom'

import { captureSheets, findSheets, type CaptureOptions } from './captureSheets'

/** Saves the document sheets inside an element as an A4 PDF that looks like them. */
export async function exportPrintSheetsToPdf(
  container: HTMLElement,
  fileName: string,
  orientation: Orientation = 'portrait',
  onProgress?: CaptureOptions['onProgress'],
) {
  const sheets = findSheets(container)
  if (!sheets.length) throw new Failure('Tidak ada lembar dokumen (.print-sheet) untuk diekspor')
  const { blob } = await captureSheets(container, { orientation, sheets, scale: 2.5, quality: 0.92, onProgress })
  await saveFile(blob, fileName)
}
