import toast from 'react-hot-toast'

import { errorText, Failure } from '@/core/request'
import { downloadStyledImportTemplate } from '@/print/xlsx/excel-advanced.utils'
import type { ExportColumn } from '@/print/xlsx/export.utils'
import { guruApi } from '@/teachers/api'
import type { Guru } from '@/teachers/rules'

/** Everybody, whatever the list is narrowed to. */
export async function readForExport() {
  const all = await guruApi.getAll({ limit: 1000 })
  if (!all.length) throw new Failure('Tidak ada data untuk diekspor.')
  return all
}

export const exportColumns: ExportColumn<Guru>[] = [
  { header: 'Nama Lengkap', accessor: ({ nama_guru }) => nama_guru, width: 30 },
  { header: 'NIP', accessor: ({ nip }) => nip || '-', width: 20 },
  { header: 'Jabatan / Tugas', accessor: ({ active_positions }) => active_positions.join(', ') || '-', width: 25 },
  { header: 'Email', accessor: ({ email, User }) => email || User?.email || '-', width: 25 },
  { header: 'No. HP', accessor: ({ no_hp }) => no_hp || '-', width: 15 },
  { header: 'Status Kepegawaian', accessor: ({ status_kepegawaian }) => status_kepegawaian || '-', width: 20 },
  { header: 'Jenis PTK', accessor: ({ jenis_ptk }) => jenis_ptk || 'PENDIDIK', width: 20 },
  { header: 'JK', accessor: ({ jenis_kelamin }) => jenis_kelamin || '-', width: 5 },
]

/** An empty register, ready to be filled in and imported. */
export const downloadTemplate = () =>
  toast
    .promise(template(), {
      loading: 'Menyiapkan template cerdas...',
      success: 'Template cerdas berhasil diunduh.',
      error: (error) => errorText(error, 'Gagal mengunduh template'),
    })
    .catch(() => {}) // the toast has told why

const template = () =>
  downloadStyledImportTemplate(
    [
      { header: 'Nama Lengkap', key: 'nama_guru', width: 35, required: true },
      { header: 'NIP', key: 'nip', width: 20 },
      { header: 'Email', key: 'email', width: 30 },
      { header: 'No. HP', key: 'no_hp', width: 15 },
      { header: 'JK (L/P)', key: 'jenis_kelamin', width: 10, dropdown: { refKey: 'JK' } },
      { header: 'Status Kepegawaian', key: 'status_kepegawaian', width: 20, dropdown: { refKey: 'STATUS' } },
    ],
    {
      fileName: 'template_impor_guru',
      instructions: [
        'Nama Lengkap wajib diisi.',
        'NIP dapat diisi jika memiliki.',
        'Pilih Jenis Kelamin dan Status Kepegawaian dari dropdown jika ingin diisi.',
        'Kolom Kuning Emas wajib diisi.',
      ],
      referenceData: { JK: ['L', 'P'], STATUS: ['PNS', 'PPPK', 'GTY', 'GTT', 'HONORER'] },
    },
  )
