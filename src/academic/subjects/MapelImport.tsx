/*
 * Imports subjects from an Excel file and offers a template for it. The dropdowns of the template
 * find their values in `referenceData` by `refKey`, so the two names must agree. Grades above 12
 * are left out: a school with grades 10 to 13 gets 10, 11 and 12. After an import, `mapel` is
 * announced as changed so that lists do not go on showing the old data.
 */
import { useJenjang } from '@/academic/state'
import { dataChanged } from '@/core/cache'
import { downloadStyledImportTemplate } from '@/print/xlsx/excel-advanced.utils'
import { offerTemplate } from '@/print/xlsx/offerTemplate'
import { ExcelImportModal } from '@/ui/dialog/ExcelImportModal'

import { mapelApi } from './api'

/** A dialog of its own. */
export default function MapelImport({ onClose }: { onClose: () => void }) {
  // Read here and passed on, because hooks may not be called from the click handler or from
  // `saveTemplate`, which is a plain function outside the component.
  const { tingkatList } = useJenjang()
  return (
    <ExcelImportModal
      title="Import Data Mata Pelajaran"
      sampleDataHint="Pastikan nama mapel dan tingkat kelas sudah sesuai dengan standar kurikulum."
      onDownloadTemplate={() => offerTemplate(() => saveTemplate(tingkatList))}
      onImport={mapelApi.importMapelFromExcel}
      onSuccess={() => void dataChanged('mapel')}
      onClose={onClose}
    />
  )
}

/** It offers the school's own grades. No subject is kept for a fourth year alone. */
const saveTemplate = (tingkatList: number[]) =>
  downloadStyledImportTemplate(
    [
      { header: 'Nama Mata Pelajaran', key: 'nama_mapel', width: 35, required: true },
      { header: 'Kode Mapel', key: 'kode_mapel', width: 15 },
      { header: 'Tingkat', key: 'tingkat', width: 12, required: true, dropdown: { refKey: 'TINGKAT' } },
      { header: 'Kelompok', key: 'kelompok', width: 15, dropdown: { refKey: 'KELOMPOK' } },
    ],
    {
      fileName: 'template_impor_mapel',
      instructions: [
        'Pilih Tingkat dan Kelompok dari dropdown yang tersedia.',
        'Nama Mata Pelajaran diisi bebas (contoh: Matematika).',
        'Kolom Kuning Emas wajib diisi.',
      ],
      referenceData: {
        TINGKAT: tingkatList.filter((tingkat) => tingkat <= 12).map(String),
        KELOMPOK: ['A', 'B', 'C', 'Peminatan', 'Muatan Lokal'],
      },
    },
  )
