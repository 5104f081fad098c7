/*
 * Turns the calendar's sheets on screen into one PDF and saves it, with the outcome told in place
 * of the progress.
 */
import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { logger } from '@/core/logger'
import { errorText } from '@/core/request'
import { captureSheets, findSheets } from '@/print/capture/captureSheets'

export type CalendarLayout = '1-page-landscape' | '2-page-portrait'

/** One toast tells the progress and the end. */
const toasts = { id: 'pdf-kalender' }

/** Saves the calendar's sheets, each on one page. */
export async function exportCalendarPdf(root: HTMLElement | null, layout: CalendarLayout, tahun: string) {
  // Without an element it ends silently, before any toast that would have to be closed again.
  if (!root) return
  toast.loading('Menyiapkan file PDF Kalender Akademik...', toasts)
  const sheets = findSheets(root)
  if (!sheets.length) return void toast.error('Lembar dokumen tidak ditemukan', toasts)
  try {
    const orientation = layout === '1-page-landscape' ? 'landscape' : 'portrait'
    const { blob } = await captureSheets(root, { sheets, orientation, quality: 0.88, tall: 'shrink' })
    // A slash cannot stand in a file name, so 2026/2027 becomes 2026-2027.
    await saveFile(blob, `Kalender_Akademik_${tahun.replace(/[\\/]/g, '-')}_${layout}.pdf`)
    toast.success('PDF Kalender Akademik berhasil diunduh', toasts)
  } catch (error) {
    logger.error('PDF Export Error:', error)
    toast.error(`Gagal membuat file PDF: ${errorText(error, 'Error tidak diketahui')}`, toasts)
  }
}
