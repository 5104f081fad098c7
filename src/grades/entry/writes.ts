/*
 * Wraps the grade requests as write hooks, each with the kind of data it changes and the messages
 * for success and failure. Saving a sheet also puts its rows into the cache, under the key that
 * the sheet is read by.
 */
import { cache, useWrite } from '@/core/cache'
import { raporApi } from '@/grades/api'
import { raporQueries } from '@/grades/queries'
import type { NilaiRapor, SheetKey } from '@/grades/rules'

import { toSaveRow } from './rules'

async function saveSheet({ rows, ...sheet }: SheetKey & { rows: NilaiRapor[] }) {
  // Awaited first, so that a refused save leaves the cache as it was.
  await raporApi.saveSumatifMassal({ ...sheet, scores: rows.map(toSaveRow) })
  // They count as saved from now on, not only once the sheet has been read again.
  cache.setQueryData(raporQueries.sheet(sheet).queryKey, rows)
}

export const useSaveSheet = () =>
  useWrite(saveSheet, ['nilai'], {
    done: 'Penyimpanan Nilai Berhasil!',
    failed: 'Gagal menyimpan nilai sumatif.',
  })

function importWorkbook(fields: SheetKey & { file: File }) {
  const form = new FormData()
  // Each part of the sheet key becomes a form field of its own beside the file.
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  return raporApi.importExcel(form)
}

export const useImportSheet = () =>
  useWrite(importWorkbook, ['nilai'], { done: 'Impor Excel Massal Berhasil!', failed: 'Gagal mengimpor berkas Excel.' })

export const useSaveEskulGrades = () =>
  useWrite(raporApi.saveNilaiEskul, ['nilai-eskul'], {
    done: ({ data }) =>
      data?.skipped?.length
        ? `Nilai ekstrakurikuler disimpan, kecuali ${data.skipped.join(', ')} (bukan anggota lagi).`
        : 'Nilai ekstrakurikuler berhasil disimpan.',
    failed: 'Gagal menyimpan nilai ekstrakurikuler.',
  })
