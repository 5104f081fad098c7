import { cleanIdCell, nameMatchKey } from './cells'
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

/** The pasted name is a classmate's, who is not found by it: they have each other's numbers, and keep their names. */
export const hasOthersNumber = ({ diffs, excelRow, siswa }: SiswaCompareResult, results: SiswaCompareResult[]) =>
  diffs.nama &&
  results.some(
    (one) =>
      !!one.siswa &&
      one.siswa !== siswa &&
      (one.diffs.nama || !one.excelRow) &&
      nameMatchKey(one.siswa.nama_siswa) === nameMatchKey(excelRow?.nama),
  )

/**
 * What makes a record follow its pasted row. Spreadsheets drop a number's leading zeros: a NISN gets them back, and a NIS
 * that lacks nothing else changes none.
 */
export function changesToFollow({ diffs, excelRow, siswa }: SiswaCompareResult) {
  const { nis = '', nama = '', nisn: pasted = '' } = excelRow ?? {}
  const nisn = /^\d+$/.test(pasted) ? pasted.padStart(10, '0') : pasted
  const isCut = diffs.leadingZeroNis && nis.length < cleanIdCell(siswa?.nis).length
  return {
    ...(diffs.nisn && nisn && nisn !== cleanIdCell(siswa?.nisn) ? { nisn } : {}),
    ...(diffs.nis && nis && !isCut ? { nis } : {}),
    ...(diffs.nama && nama ? { nama_siswa: nama } : {}),
  }
}
