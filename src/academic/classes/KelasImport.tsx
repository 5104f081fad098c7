/*
 * Imports classes from an Excel file and offers a template to fill in. The template is built on
 * request from the school's own grades and majors, so its dropdowns hold names that the school
 * uses. After an import `dataChanged` is told that the class data has changed.
 */
import { jurusanApi } from '@/academic/majors/api'
import { useJenjang } from '@/academic/state'
import { dataChanged } from '@/core/cache'
import { downloadStyledImportTemplate } from '@/print/xlsx/excel-advanced.utils'
import { offerTemplate } from '@/print/xlsx/offerTemplate'
import { ExcelImportModal } from '@/ui/dialog/ExcelImportModal'

import { kelasApi } from './api'

/** A dialog of its own. */
export default function KelasImport({ onClose }: { onClose: () => void }) {
  const school = useJenjang()
  // The template is passed as a callback, so the majors are not fetched just by opening the
  // dialog.
  return (
    <ExcelImportModal
      title="Impor Data Kelas"
      sampleDataHint="Pastikan nama kelas, tingkat, dan jurusan sudah sesuai dengan data sekolah."
      onDownloadTemplate={() => offerTemplate(() => saveTemplate(school))}
      onImport={kelasApi.importKelasFromExcel}
      onSuccess={() => void dataChanged('kelas')}
      onClose={onClose}
    />
  )
}

/** It offers the school's own grades and majors. */
async function saveTemplate({ tingkatList, hasMajors }: { tingkatList: number[]; hasMajors: boolean }) {
  // A school without majors makes no request here. Otherwise up to 100 majors are asked for.
  const majors = hasMajors ? await jurusanApi.getAll({ limit: 100 }) : []
  // Each column's `refKey` must match a key of `referenceData`, which holds the dropdown's choices
  // as text. Without majors the JURUSAN list is empty, and the column that would point to it is
  // left out too.
  await downloadStyledImportTemplate(
    [
      { header: 'Nama Kelas', key: 'nama_kelas', width: 25, required: true },
      { header: 'Tingkat', key: 'tingkat', width: 12, required: true, dropdown: { refKey: 'TINGKAT' } },
      ...(hasMajors ? [{ header: 'Jurusan', key: 'jurusan', width: 40, dropdown: { refKey: 'JURUSAN' } }] : []),
    ],
    {
      fileName: 'template_impor_kelas',
      instructions: [
        `Nama Kelas diisi bebas (contoh: ${hasMajors ? 'X RPL 1' : 'VII A'}). Kelas dengan nama yang sama akan diperbarui.`,
        `Pilih Tingkat${hasMajors ? ' dan Jurusan' : ''} dari dropdown yang tersedia.`,
        'Kolom Kuning Emas wajib diisi.',
      ],
      referenceData: { TINGKAT: tingkatList.map(String), JURUSAN: majors.map(({ nama }) => nama) },
    },
  )
}
