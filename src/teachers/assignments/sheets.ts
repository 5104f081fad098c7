import toast from 'react-hot-toast'

import { kelasApi } from '@/academic/classes/api'
import { mapelApi } from '@/academic/subjects/api'
import { errorText } from '@/core/request'
import { downloadStyledImportTemplate } from '@/print/xlsx/excel-advanced.utils'
import type { ExportColumn } from '@/print/xlsx/export.utils'
import { guruApi } from '@/teachers/api'

import type { Loads } from './GuruMapelCells'
import { activeUnits, judgeLoad, scopeName, unitText, type GuruMapel } from './rules'

export const exportColumns = (loads: Loads | undefined): ExportColumn<GuruMapel>[] => [
  { header: 'Nama Guru', accessor: ({ Guru }) => Guru?.nama_guru ?? '-', width: 35 },
  { header: 'NIP', accessor: ({ Guru }) => Guru?.nip || '-', width: 20 },
  { header: 'Mata Pelajaran', accessor: ({ Mapel }) => Mapel?.nama_mapel ?? '-', width: 40 },
  { header: 'Cakupan', accessor: scopeName, width: 25 },
  { header: 'Unit Pengajaran', accessor: (row) => activeUnits(row).map(unitText).join('; ') || '-', width: 40 },
  {
    header: 'Beban (JP)',
    accessor: ({ guru_id, Guru }) => (loads ? judgeLoad(loads.get(guru_id), Guru).total : '-'),
    width: 12,
  },
  {
    header: 'Maksimal (JP)',
    accessor: ({ guru_id, Guru }) => judgeLoad(loads?.get(guru_id), Guru).max,
    width: 14,
  },
]

/** An empty list of assignments that offers the school's own teachers, subjects and classes. */
export const downloadTemplate = () =>
  toast
    .promise(template(), {
      loading: 'Menyiapkan template cerdas...',
      success: 'Template cerdas berhasil diunduh.',
      error: (error) => errorText(error, 'Gagal mengunduh template'),
    })
    .catch(() => {}) // the toast has told why

async function template() {
  const [teachers, subjects, classes] = await Promise.all([
    guruApi.getAll({ jenis_ptk: 'PENDIDIK' }),
    mapelApi.getAll({}),
    kelasApi.getAll({ is_active: true }),
  ])
  await downloadStyledImportTemplate(
    [
      { header: 'Nama Guru', key: 'guru', width: 40, required: true, dropdown: { refKey: 'GURU' } },
      { header: 'Mata Pelajaran', key: 'mapel', width: 45, required: true, dropdown: { refKey: 'MAPEL' } },
      { header: 'Kelas', key: 'kelas', width: 20, dropdown: { refKey: 'KELAS' } },
    ],
    {
      fileName: 'template_impor_guru_mapel',
      instructions: [
        'Pilih guru, mata pelajaran, dan kelas dari dropdown yang tersedia.',
        'Kosongkan Kelas bila guru mengajar mata pelajaran itu di semua kelas.',
        'Kolom Kuning Emas wajib diisi.',
      ],
      referenceData: {
        GURU: unique(teachers.map(({ nama_guru }) => nama_guru)),
        MAPEL: unique(subjects.map(({ nama_mapel }) => nama_mapel)),
        KELAS: classes.map(({ nama_kelas }) => nama_kelas),
      },
    },
  )
}

/** A subject may stand there once for each grade. */
const unique = (names: string[]) => [...new Set(names)]
