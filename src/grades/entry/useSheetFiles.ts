/*
 * Downloads a sheet as a blank template or as an e-Rapor export, and uploads a filled workbook
 * into it. Both downloads share `saveTemplate`, which the export falls back on when it fails. The
 * export is made from the sheet's key and not from the grid, so unsaved typing is reported as left
 * out; an import asks before it discards such typing.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { errorText } from '@/core/request'
import { tellUnsavedLeftOut, toastWarning } from '@/core/toasts'
import { raporApi } from '@/grades/api'
import type { SheetKey } from '@/grades/rules'
import { useConfirm } from '@/ui/dialog/Confirm'

import type { NilaiSheet } from './useInputNilaiSheet'
import { useImportSheet } from './writes'

export type SheetNames = Record<'nama_kelas' | 'nama_mapel' | 'tahun_pelajaran' | 'semester', string>

/** Moves a sheet's grades in and out as workbooks. */
export function useSheetFiles(sheetKey: SheetKey, names: SheetNames, { rows, grid, isReadOnly }: NilaiSheet) {
  const upload = useImportSheet()
  const confirm = useConfirm()
  const [isExporting, setExporting] = useState(false)
  const title = `${names.nama_kelas}_${names.nama_mapel}`

  async function saveTemplate() {
    // The workbook builder is loaded on demand, and a failed load rejects like a failed build, so
    // the callers report both.
    const { buildNilaiRaporImportWorkbook } = await import('@/print/xlsx/excel-advanced.utils')
    await saveFile(await buildNilaiRaporImportWorkbook({ ...names, students: rows }), `Template_Nilai_${title}.xlsx`)
  }

  const handleDownloadTemplate = () =>
    saveTemplate().then(
      () => toast.success('Format Excel Bermerek Resmi berhasil diunduh!'),
      (error: unknown) => toast.error(`Gagal mengunduh format Excel: ${errorText(error)}`),
    )

  async function handleExportEraporKemendikbud() {
    setExporting(true)
    try {
      await saveFile(await raporApi.exportEraporKemendikbudBlob(sheetKey), `eRapor_Kemendikbud_${title}.xlsx`)
      toast.success('Berkas Siap Impor e-Rapor Kemendikbud berhasil diunduh!')
      if (grid.changes().length) tellUnsavedLeftOut()
    } catch (refusal) {
      // Reached when either the request or the saving of its file fails. Both outcomes of the
      // fallback are handled here, so the busy state below is still reset.
      await saveTemplate().then(
        () =>
          toastWarning(`Ekspor e-Rapor gagal: ${errorText(refusal)} Yang diunduh adalah format kosong.`, {
            duration: 9000,
          }),
        (error: unknown) => toast.error(`Gagal mengunduh e-Rapor: ${errorText(error)}`),
      )
    }
    setExporting(false)
  }

  async function handleUploadSubmit(file: File) {
    if (isReadOnly) return void toast.error('Akses ditolak: Anda berada dalam Mode Hanya Baca (Read-Only).')
    // The list is taken before the question and settled only on success: a failed import keeps the
    // typing, and cells changed while it runs are not in the list.
    const typed = grid.changes()
    if (typed.length && !(await confirm(replaceTyping))) return
    upload.mutate({ file, ...sheetKey }, { onSuccess: () => grid.edits.settle(typed) })
  }

  return {
    handleDownloadTemplate,
    handleExportEraporKemendikbud,
    handleUploadSubmit,
    isExporting,
    isUploading: upload.isPending,
  }
}

/**
 * `as const` keeps `style` as the literal 'warning' instead of a plain string.
 */
const replaceTyping = {
  title: 'Impor dan buang ketikan?',
  description: 'Nilai yang belum disimpan akan hilang setelah berkas diimpor.',
  confirmText: 'Impor',
  style: 'warning',
} as const
