/*
 * Describes the spreadsheets for classes: the columns of an export, and a template to fill in for
 * the import. The template is fitted to the school, with its grades and majors as dropdowns.
 */
import { jurusanApi } from '@/academic/majors/api'
import { downloadStyledImportTemplate } from '@/print/xlsx/excel-advanced.utils'
import type { ExportColumn } from '@/print/xlsx/export.utils'

import { waliKelas, type Kelas } from './rules'

/**
 * Each accessor turns one class into one cell, with a readable word in place of a missing major or
 * teacher.
 */
export const exportColumns: ExportColumn<Kelas>[] = [
  { header: 'Nama Kelas', accessor: ({ nama_kelas }) => nama_kelas, width: 20 },
  { header: 'Tingkat', accessor: ({ tingkat }) => tingkat, width: 10 },
  { header: 'Jurusan', accessor: ({ Jurusan }) => Jurusan?.nama || 'Umum', width: 35 },
  { header: 'Wali Kelas', accessor: (kelas) => waliKelas(kelas) ?? '-', width: 35 },
  { header: 'Jumlah Siswa', accessor: ({ jumlah_siswa }) => jumlah_siswa, width: 14 },
  { header: 'Status', accessor: ({ is_active }) => (is_active ? 'Aktif' : 'Nonaktif'), width: 12 },
]

/** An empty register to fill in, which offers the school's own grades and majors. */
export async function downloadTemplate({ tingkatList, hasMajors }: { tingkatList: number[]; hasMajors: boolean }) {
  // The majors must be read before the template is built, since their names fill a dropdown. A
  // school without majors makes no request.
  const majors = hasMajors ? await jurusanApi.getAll({}) : []
  // Each `refKey` must match a key of `referenceData`. Without majors the Jurusan column is spread
  // from an empty array and so disappears, leaving its reference list empty and unused.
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
