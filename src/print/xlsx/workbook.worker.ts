/*
 * Builds the posted sheets and transfers the file's buffer back uncopied.
 */
import { buildWorkbook, type WorkbookSheet } from './workbook'

onmessage = async ({ data }: MessageEvent<WorkbookSheet[]>) => {
  const file = await buildWorkbook(data)
  postMessage(file, { transfer: [file.buffer] })
}
