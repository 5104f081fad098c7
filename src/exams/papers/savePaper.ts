import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { logger } from '@/core/logger'
import { captureSheets, findSheets } from '@/print/capture/captureSheets'

export type PaperTexts = { loading: string; done: string; logged: string; failed: (message?: string) => string }

/** Saves the sheets inside an element. One that is taller than its page goes on over the next. */
export async function savePaper(root: HTMLElement | null, fileName: string, texts: PaperTexts, quality = 0.88) {
  const sheets = root ? findSheets(root) : []
  if (!root || !sheets.length) return void toast.error('Lembar dokumen tidak ditemukan')
  const id = toast.loading(texts.loading)
  try {
    await saveFile((await captureSheets(root, { sheets, scale: 2, quality })).blob, fileName)
    toast.success(texts.done, { id })
  } catch (error) {
    logger.error(texts.logged, error)
    toast.error(texts.failed(error instanceof Error ? error.message : undefined), { id })
  }
}
