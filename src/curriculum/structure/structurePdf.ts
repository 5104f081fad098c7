/*
 * Collects the elements that match a selector, renders them into one PDF blob through
 * captureSheets and passes it to saveFile under a name that ends in .pdf. One toast id carries the
 * loading, success and failure messages in turn.
 */
import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { logger } from '@/core/logger'
import { captureSheets } from '@/print/capture/captureSheets'

/** Saves the sheets on screen, one page each. Where that fails, the browser's print dialog takes over. */
export async function downloadStrukturKurikulumPdf(
  selector = '.print-sheet',
  fileName = 'STRUKTUR_KURIKULUM_KOSP.pdf',
) {
  const sheets = [...document.querySelectorAll<HTMLElement>(selector)]
  if (!sheets.length) return print()
  const id = toast.loading('Sedang merender PDF Struktur Kurikulum (True WYSIWYG)...')
  try {
    // The first sheet's parent is a valid fallback because an empty list has already returned
    // above.
    const root = document.getElementById('print-desk-canvas-area') ?? sheets[0]!.parentElement!
    const { blob } = await captureSheets(root, { sheets, scale: 2, quality: 0.88, tall: 'shrink' })
    await saveFile(blob, fileName.endsWith('.pdf') ? fileName : `${fileName}.pdf`)
    toast.success(`PDF Struktur Kurikulum (${sheets.length} Lembar) berhasil diunduh!`, { id })
  } catch (error) {
    logger.error('Failed to generate Struktur Kurikulum PDF:', error)
    toast.error('Gagal merender PDF, beralih ke dialog cetak browser...', { id })
    print()
  }
}
