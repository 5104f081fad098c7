import { readPdfAsBase64, renderPrintSheetsToPdf } from '@/print/capture/renderPrintSheetsToPdf'
import { sanitizePdfFileName } from '@/print/preview/fileName'

import type { DocumentToSend } from './rules'

export type PreparedPdf = { blob: Blob; base64: string; fileName: string; sizeBytes: number }

/** The PDF of a screen's document, under the name that the user has typed. */
export async function preparePdf(source: DocumentToSend, typedName: string): Promise<PreparedPdf> {
  const { onGenerateWaPdf, deskRef, targetSelector, orientation, defaultFileName } = source
  const fileName = sanitizePdfFileName(typedName)
  if (!onGenerateWaPdf) {
    const desk = deskRef?.current ?? (targetSelector ? document.querySelector<HTMLElement>(targetSelector) : null)
    // A long list goes on over further pages, as in the desk's own PDF: on one page nobody could read it.
    return renderPrintSheetsToPdf(desk, { orientation, fileName, scale: 2, tall: 'continue' })
  }
  const made = await onGenerateWaPdf()
  const { blob, fileName: ownName } = 'blob' in made ? made : { blob: made, fileName: undefined }
  const isRenamed = fileName !== sanitizePdfFileName(defaultFileName)
  return {
    blob,
    base64: await readPdfAsBase64(blob),
    fileName: ownName && !isRenamed ? sanitizePdfFileName(ownName) : fileName,
    sizeBytes: blob.size,
  }
}
