/*
 * Turns sheet descriptions into an xlsx Blob and, on request, saves it. The work goes to a worker
 * where the platform has one, otherwise to the same builder on this thread.
 */
import { saveFile } from '@/core/files'
import { inSession } from '@/core/work'

import type { WorkbookSheet } from './workbook'

/** Builds a workbook beside the page, which stays alive: thousands of rows take a cheap phone seconds. */
export async function createWorkbook(sheets: WorkbookSheet[]): Promise<Blob> {
  const file = await inSession(typeof Worker === 'undefined' ? buildHere(sheets) : buildBeside(sheets))
  return new Blob([file], { type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet' })
}

/**
 * Adds the extension only where it is missing, in capitals or not.
 */
export const saveWorkbook = async (sheets: WorkbookSheet[], fileName: string) =>
  saveFile(await createWorkbook(sheets), /\.xlsx$/i.test(fileName) ? fileName : `${fileName}.xlsx`)

const buildHere = async (sheets: WorkbookSheet[]) => (await import('./workbook')).buildWorkbook(sheets)

/**
 * One worker for each workbook, ended on success and failure alike. The sheets are cloned on the
 * way, so they must be plain data without functions.
 */
function buildBeside(sheets: WorkbookSheet[]) {
  const worker = new Worker(new URL('./workbook.worker.ts', import.meta.url), { type: 'module' })
  return new Promise<Uint8Array<ArrayBuffer>>((resolve, reject) => {
    worker.onmessage = ({ data }) => resolve(data)
    worker.onerror = ({ message }) => reject(new Error(message || 'The workbook could not be built'))
    worker.postMessage(sheets)
  }).finally(() => worker.terminate())
}
