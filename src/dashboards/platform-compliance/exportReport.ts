/*
 * Hands compliance rows to the spreadsheet exporter with a column list put together for teachers
 * or for students. The group's own columns come first and the shared ones follow. One argument
 * selects the columns and also appears in both report texts, so these cannot disagree.
 */
import { getTenantToday } from '@/core/time'
import { exportToExcel, type ExportColumn } from '@/print/xlsx/export.utils'

import type { ComplianceRow } from './rules'
import { formatLastLogin } from './scores'

type Columns = ExportColumn<ComplianceRow>[]

const own: Record<'Guru' | 'Siswa', Columns> = {
  Guru: [
    { header: 'Nama Guru', accessor: (row) => row.nama, width: 28 },
    { header: 'NIP/Identitas', accessor: (row) => row.nip, width: 20 },
    { header: 'Jabatan / Mapel', accessor: (row) => [row.jabatan, row.mapel].filter(Boolean).join(' - '), width: 25 },
    { header: 'No. WhatsApp', accessor: (row) => row.noWa || 'Belum Ada', width: 18 },
  ],
  Siswa: [
    { header: 'Nama Siswa', accessor: (row) => row.nama, width: 28 },
    { header: 'NISN', accessor: (row) => row.nisn, width: 18 },
    { header: 'Kelas', accessor: (row) => row.kelas, width: 15 },
    { header: 'WhatsApp Wali', accessor: (row) => row.noWaOrtu || 'Belum Ada', width: 18 },
  ],
}

/**
 * Accessors read the stored score and issues and compute neither again. `issues` is optional: a
 * row without it yields undefined, an empty list an empty string.
 */
const shared: Columns = [
  { header: 'Kartu RFID', accessor: (row) => (row.rfidEnrolled ? 'Terdaftar' : 'Belum Ada'), width: 15 },
  { header: 'Akun Portal', accessor: (row) => (row.hasUserAccount ? 'Aktif' : 'Belum Aktif'), width: 15 },
  { header: 'Login Terakhir', accessor: (row) => formatLastLogin(row.lastLogin).text, width: 20 },
  { header: 'Skor (%)', accessor: (row) => `${row.complianceScore}%`, width: 12 },
  { header: 'Catatan Kendala', accessor: (row) => row.issues?.join('; '), width: 35 },
]

/**
 * Rows go out in the order received, so any filtering or sorting has to happen before the call.
 */
export const exportComplianceReport = (whose: 'Guru' | 'Siswa', rows: ComplianceRow[]) =>
  exportToExcel(
    rows,
    [...own[whose], ...shared],
    `Laporan_Kepatuhan_${whose}_${getTenantToday()}`,
    `Laporan Evaluasi Kepatuhan & Kelengkapan Data ${whose}`,
  )
