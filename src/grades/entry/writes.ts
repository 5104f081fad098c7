import { useWrite } from '@/core/cache'
import { raporApi } from '@/grades/api'
import type { SheetKey } from '@/grades/rules'

export const useSaveSheet = () =>
  useWrite(raporApi.saveSumatifMassal, ['nilai'], {
    done: 'Penyimpanan Nilai Berhasil!',
    failed: 'Gagal menyimpan nilai sumatif.',
  })

function importWorkbook(fields: SheetKey & { file: File }) {
  const form = new FormData()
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
