/*
 * Imports majors from an Excel file through the shared import dialog, and offers a template to
 * fill in first. After a successful import, `dataChanged` is told that the `jurusan` data has
 * changed. The import function is handed over without its object, so it must not rely on `this`.
 */
import { dataChanged } from '@/core/cache'
import { downloadStyledImportTemplate } from '@/print/xlsx/excel-advanced.utils'
import { offerTemplate } from '@/print/xlsx/offerTemplate'
import { ExcelImportModal } from '@/ui/dialog/ExcelImportModal'

import { jurusanApi } from './api'

/** A dialog of its own. */
const JurusanImport = ({ onClose }: { onClose: () => void }) => (
  <ExcelImportModal
    title="Import Data Jurusan"
    sampleDataHint="Pastikan file Excel berisi Nama Jurusan dan Kode Jurusan yang benar."
    onDownloadTemplate={() => offerTemplate(saveTemplate, 'Template')}
    onImport={jurusanApi.importJurusanFromExcel}
    onSuccess={() => void dataChanged('jurusan')}
    onClose={onClose}
  />
)
export default JurusanImport

/**
 * Read only when the download is asked for, so it may stand below the component. The columns
 * marked `required` are the name and the code; the other two may stay empty.
 */
const saveTemplate = () =>
  downloadStyledImportTemplate(
    [
      { header: 'Nama Jurusan', key: 'nama', width: 35, required: true },
      { header: 'Kode', key: 'kode', width: 15, required: true },
      { header: 'Singkatan', key: 'singkatan', width: 15 },
      { header: 'Program Keahlian', key: 'program_keahlian', width: 30 },
    ],
    {
      fileName: 'template_impor_jurusan',
      instructions: [
        'Nama Jurusan (Konsentrasi Keahlian) harus diisi lengkap (contoh: Rekayasa Perangkat Lunak).',
        'Kode Jurusan digunakan sebagai pengenal unik (contoh: RPL).',
        'Program Keahlian adalah induk dari Jurusan tersebut (contoh: Teknik Komputer dan Informatika).',
        'Kolom Kuning Emas wajib diisi.',
      ],
    },
  )
