import toast from 'react-hot-toast'

import { refreshData } from '@/academic/queries'
import { useJenjang } from '@/academic/state'
import { errorText } from '@/core/request'
import { downloadStyledImportTemplate } from '@/print/xlsx/excel-advanced.utils'
import { ExcelImportModal } from '@/ui/dialog/ExcelImportModal'

import { mapelApi } from './api'

/** A dialog of its own. */
export default function MapelImport({ onClose }: { onClose: () => void }) {
  const { tingkatList } = useJenjang()
  return (
    <ExcelImportModal
      isOpen
      title="Import Data Mata Pelajaran"
      sampleDataHint="Pastikan nama mapel dan tingkat kelas sudah sesuai dengan standar kurikulum."
      onDownloadTemplate={() => downloadTemplate(tingkatList)}
      onImport={mapelApi.importMapelFromExcel}
      onSuccess={() => void refreshData('mapel')}
      onClose={onClose}
    />
  )
}

const downloadTemplate = (tingkatList: number[]) =>
  toast
    .promise(template(tingkatList), {
      loading: 'Menyiapkan template cerdas...',
      success: 'Template cerdas berhasil diunduh.',
      error: (error) => errorText(error, 'Gagal mengunduh template.'),
    })
    .catch(() => {}) // the toast has told why

const template = (tingkatList: number[]) =>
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
        TINGKAT: tingkatList.map(String),
        KELOMPOK: ['A', 'B', 'C', 'Peminatan', 'Muatan Lokal'],
      },
    },
  )
