/*
 * Lays out a finished class comparison as one worksheet and names its download. A title, the
 * totals, a blank row and the column heads come first, which is why the head row is the fourth.
 * Each result then becomes one line, with pasted and stored values side by side.
 */
import { getTenantToday } from '@/core/time'
import type { WorkbookSheet } from '@/print/xlsx/workbook'

import { differenceLabels, type CompareStatus, type SiswaCompareResult, type SiswaCompareSummary } from './rules'

const statusTexts: Record<CompareStatus, string> = {
  COCOK: 'Cocok',
  BEDA_DATA: 'Ada Perbedaan',
  HANYA_DI_EXCEL: 'Hanya di Excel',
  HANYA_DI_SISTEM: 'Hanya di Sistem',
}

/**
 * Both the heads and the widths are read from here in this order, so a column added or moved needs
 * its value at the same place in `lineOf`.
 */
const widths = {
  No: 5,
  Status: 16,
  'Baris Excel': 11,
  'NISN (Excel)': 15,
  'NISN (Sistem)': 15,
  'NIS (Excel)': 14,
  'NIS (Sistem)': 14,
  'Nama (Excel)': 28,
  'Nama (Sistem)': 28,
  Keterangan: 34,
}

function lineOf(result: SiswaCompareResult, place: number) {
  const { status, excelRow, siswa, note } = result
  // A matching pair without remarks reads 'Sesuai'. Any other status without remarks yields false,
  // which the last step turns into a dash.
  const remarks = [...differenceLabels(result), note].filter(Boolean).join('; ') || (status === 'COCOK' && 'Sesuai')
  const compared = [excelRow?.nisn, siswa?.nisn, excelRow?.nis, siswa?.nis, excelRow?.nama, siswa?.nama_siswa]
  // Every falsy value becomes '-', be it a missing side or an empty cell.
  return [place + 1, statusTexts[status], excelRow?.rowNumber, ...compared, remarks].map((value) => value || '-')
}

export function reportSheet(kelas: string, results: SiswaCompareResult[], summary: SiswaCompareSummary): WorkbookSheet {
  const { totalExcel, totalSistem, cocok, bedaData, hanyaDiExcel, hanyaDiSistem } = summary
  const totals = `Total Excel: ${totalExcel} | Total Sistem: ${totalSistem} | Cocok: ${cocok} | Beda: ${bedaData} | Hanya Excel: ${hanyaDiExcel} | Hanya Sistem: ${hanyaDiSistem}`
  return {
    name: 'Hasil Cek Kelas',
    columns: Object.values(widths).map((width) => ({ width })),
    headRow: 4,
    rows: [
      { values: [`LAPORAN CEK PERBANDINGAN DATA KELAS (${kelas.toUpperCase()})`], style: { bold: true } },
      { values: [totals] },
      { values: [] },
      { values: Object.keys(widths), style: { bold: true } },
      ...results.map((result, place) => ({ values: lineOf(result, place) })),
    ],
  }
}

/**
 * Whatever is not an unaccented letter, a digit, '_' or '-' becomes '_', so 'X IPA 1' is written
 * 'X_IPA_1'.
 */
export const reportName = (kelas: string) =>
  `Cek_Excel_${kelas.replace(/[^\w-]/g, '_')}_${getTenantToday().replaceAll('-', '')}.xlsx`
