/*
 * Writes a recap into an Excel workbook and tells the user how it went. `exportRecap` reads the
 * rows, builds the columns from them and from the workbook's options, and passes both on;
 * `subjectWorkbook` supplies the name and the heading for a subject.
 */
import toast from 'react-hot-toast'

import { attendanceLabels, attendanceLetters, attendanceShare, type AttendanceRecapRow } from '@/attendance/rules'
import { fileWord } from '@/core/fileNames'
import { logger } from '@/core/logger'
import type { ExportColumn } from '@/print/xlsx/export.utils'

import { matrixOrder } from './rules'

/**
 * `days` holds the day numbers that get a column each; an empty list gives totals only.
 */
type Workbook = { fileName: string; title: string; days: number[]; withPercent?: boolean }
type Column = ExportColumn<AttendanceRecapRow>

/** Reads anew: the page may have been open since the morning. */
export async function exportRecap(read: () => Promise<AttendanceRecapRow[] | undefined>, workbook: Workbook) {
  const { fileName, title, days, withPercent } = workbook
  const percent: Column = { header: '% Kehadiran', width: 12, accessor: attendanceShare }
  // A function of the rows, since a row's number is its place in that very array.
  const columnsOf = (rows: AttendanceRecapRow[]): Column[] => [
    { header: 'No', width: 6, accessor: (row) => rows.indexOf(row) + 1 },
    { header: 'Nama Siswa', width: 28, accessor: (row) => row.nama_siswa },
    { header: 'NIS', width: 14, accessor: (row) => row.nis || '-' },
    ...days.map((day): Column => ({ header: `Tgl ${day}`, width: 6, accessor: (row) => row.dailyMap[day] || '-' })),
    ...matrixOrder.map((status): Column => ({
      header: `${attendanceLabels[status]} (${attendanceLetters[status]})`,
      width: status === 'TERLAMBAT' ? 12 : 10,
      accessor: (row) => row[status],
    })),
    ...(withPercent ? [percent] : []),
    { header: 'Total Poin', width: withPercent ? 10 : 12, accessor: (row) => row.total_poin },
  ]
  try {
    // The Excel code is loaded only on export. A reading that yields undefined is treated as an
    // empty list.
    const [rows = [], { exportToExcel }] = await Promise.all([read(), import('@/print/xlsx/export.utils')])
    await exportToExcel(rows, columnsOf(rows), fileName, title)
    // Reached only once the export has finished without an error.
    toast.success(`Berhasil mengunduh ${fileName}.xlsx`)
  } catch (error) {
    // The error ends here, so a caller's promise resolves even when no file was made.
    logger.error('Failed to export the recap:', error)
    toast.error('Gagal mengekspor ke Excel')
  }
}

/** How a subject's workbook is called and headed. */
export const subjectWorkbook = (mapel: string, kelas: string, period: string, suffix = period) => ({
  fileName: `Rekap_Mapel_${fileWord(mapel)}_${fileWord(kelas)}_${suffix}`,
  title: `REKAPITULASI PRESENSI MAPEL ${mapel} - KELAS ${kelas} (${period})`.toUpperCase(),
})
