/*
 * Lists the columns of the teachers' spreadsheet, with a reader and a width for each.
 */
import type { ExportColumn } from '@/print/xlsx/export.utils'
import type { Guru } from '@/teachers/rules'

/**
 * `||` replaces empty texts as well as null, so gaps show a dash. The email falls back to the
 * account's first, and a missing `jenis_ptk` is exported as 'PENDIDIK'.
 */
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
