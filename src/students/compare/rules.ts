import { cleanIdCell } from './cells'
import type { SiswaCompareResult } from './matching'

// A class list pasted from a spreadsheet, held against the school's own students.

export * from './cells'
export * from './matching'
export * from './paste'

/** What differs within a pair, in words. */
export const differenceLabels = ({ diffs }: SiswaCompareResult) =>
  [
    diffs.nisn && (diffs.leadingZeroNisn ? 'NISN beda nol depan' : 'NISN beda'),
    diffs.nis && (diffs.leadingZeroNis ? 'NIS beda nol depan' : 'NIS beda'),
    diffs.nama && 'Nama beda',
  ].filter((label) => label !== false)

/** Whether the pasted row says something else than the record. An empty cell says nothing. */
export const canFollowExcel = ({ diffs, excelRow }: SiswaCompareResult) =>
  (['nisn', 'nis', 'nama'] as const).some((field) => diffs[field] && !!excelRow?.[field])

/** What makes a record follow its pasted row. Spreadsheets drop a NISN's leading zeros, so they are put back. */
export function changesToFollow({ diffs, excelRow, siswa }: SiswaCompareResult) {
  const { nis = '', nama = '', nisn: pasted = '' } = excelRow ?? {}
  const nisn = /^\d+$/.test(pasted) ? pasted.padStart(10, '0') : pasted
  return {
    ...(diffs.nisn && nisn && nisn !== cleanIdCell(siswa?.nisn) ? { nisn } : {}),
    ...(diffs.nis && nis ? { nis } : {}),
    ...(diffs.nama && nama ? { nama_siswa: nama } : {}),
  }
}
