import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { logger } from '@/core/logger'

import { captureSheets, findSheets, type CaptureOptions } from './captureSheets'

type Offer = Omit<CaptureOptions, 'sheets'> & {
  fileName: string
  loading: string
  done: string
  failed: (error: unknown) => string
}

/** Saves the sheets inside an element as a PDF, each on one page if it can be read there. One toast tells how it goes. */
export async function offerPdf(root: HTMLElement, { fileName, loading, done, failed, ...options }: Offer) {
  const toasts = { id: 'pdf' }
  toast.loading(loading, toasts)
  const sheets = findSheets(root)
  if (!sheets.length) return void toast.error('Lembar dokumen tidak ditemukan', toasts)
  try {
    const { blob } = await captureSheets(root, { quality: 0.88, tall: 'shrink', ...options, sheets })
    await saveFile(blob, fileName)
    toast.success(done, toasts)
  } catch (error) {
    logger.error('PDF Export Error:', error)
    toast.error(failed(error), toasts)
  }
}
