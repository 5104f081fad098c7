import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { logger } from '@/core/logger'

import { captureSheets, findSheets } from './captureSheets'

type Offer = {
  fileName: string
  /** Of the one toast that tells how it goes. */
  id: string
  loading: string
  captured: string
  drawn: string
  draw: () => Promise<Blob>
}

/** Saves the sheets inside an element as they are on screen. Where that cannot be done, the document is drawn instead. */
export async function captureOrDraw(area: HTMLElement | null, { fileName, id, draw, ...texts }: Offer) {
  if (area && findSheets(area).length) {
    toast.loading(texts.loading, { id })
    try {
      await saveFile((await captureSheets(area, { quality: 0.88 })).blob, fileName)
      return void toast.success(texts.captured, { id })
    } catch (error) {
      logger.warn('Capturing the sheets failed:', error)
    }
  }
  try {
    await saveFile(await draw(), fileName)
    toast.success(texts.drawn, { id })
  } catch (error) {
    logger.error('PDF Export Error:', error)
    toast.error('Gagal mengunduh dokumen PDF', { id })
  }
}
