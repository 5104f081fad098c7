// The register as a spreadsheet, and the import's form with its reader.
import toast from 'react-hot-toast'

import { coopSettingsApi } from '@/cooperative/settings/api'
import { withDocDefaults } from '@/cooperative/settings/rules'
import { logger } from '@/core/logger'
import { Failure } from '@/core/request'
import { readSheet, sheetRecords, sheetText } from '@/core/sheets'
import { getTenantToday } from '@/core/time'
import { downloadImportTemplate } from '@/print/xlsx/export.utils'
import { saveWorkbook } from '@/print/xlsx/saveWorkbook'
import type { CellStyle, WorkbookRow } from '@/print/xlsx/workbook'

import { printedAt, recapOf } from './recap'
import { IMPORT_COLUMNS, type CoopMember, type MemberImportRow } from './rules'

/**
 * Stacks the title rows on the recap rows in one sheet, then sizes the columns by their content.
 * As with the PDF, a failure ends in the log and a toast and isn't thrown on.
 */
export async function exportMembersExcel(members: CoopMember[]) {
  try {
    const top = await titleRows()
    const rows = [...top, ...recapRows(members)]
    // The longest text in the column plus 3, and never less than 10.
    const widthOf = (column: number) =>
      rows.reduce((most, { values }) => Math.max(most, sheetText(values[column]).length + 3), 10)
    // The sums of the summary stand in the status column, with their currency and grouping.
    const columns = heads.map((_, column) => ({
      width: column === 4 ? Math.max(18, widthOf(column)) : widthOf(column),
    }))
    // `headRow` is counted by hand: 5 title rows, the summary's heading, its 4 lines and a blank
    // row put the column heads in row 12. Adding or removing a row above them means changing this
    // number.
    await saveWorkbook(
      [{ name: 'Laporan Keanggotaan', columns, rows, headRow: 12 }],
      `Laporan_Keanggotaan_Koperasi_${getTenantToday()}.xlsx`,
    )
    toast.success('Laporan keanggotaan koperasi berhasil di-ekspor ke Excel!')
  } catch (error) {
    logger.error('Error exporting members to Excel:', error)
    toast.error('Gagal meng-ekspor data laporan anggota.')
  }
}

/**
 * Colours are written as ARGB, so the leading `FF` makes them opaque.
 */
const [SLATE, GREY, INK] = ['FF475569', 'FF94A3B8', 'FF0F172A']
const hairline = { color: 'FFE2E8F0' }
const arial = (size: number, more?: CellStyle): CellStyle => ({ font: 'Arial', size, align: 'left', ...more })
/**
 * The currency is only a format; the cells stay numbers that a spreadsheet can add up.
 */
const rupiah: CellStyle = { align: 'right', numberFormat: '"Rp"#,##0' }

/**
 * Failing to load the settings doesn't stop the export: a warning is logged and a default name
 * without a legal number is used. Five rows come back in every case, which the fixed `headRow`
 * relies on.
 */
async function titleRows(): Promise<WorkbookRow[]> {
  const settings = await coopSettingsApi.get().then(withDocDefaults, (error: unknown) => {
    logger.warn('Failed to load coop settings for excel export, using defaults', error)
    return { cooperative_name: 'KOPERASI SEKOLAH KELVORA', cooperative_legal_no: '' }
  })
  const legal = settings.cooperative_legal_no && `Badan Hukum: ${settings.cooperative_legal_no}`
  // Without a legal number the filter drops the empty entry and the rest move up: the report's
  // title becomes the second row, the time of printing the third, and the fourth stays empty. That
  // is why the third row's style depends on `legal`.
  const [second, third, fourth = ''] = [legal, 'LAPORAN REKAPITULASI DATA KEANGGOTAAN & TABUNGAN', printedAt()].filter(
    Boolean,
  )
  const stamp: CellStyle = { color: GREY, italic: true }
  return [
    { values: [settings.cooperative_name.toUpperCase()], style: arial(14, { bold: true, color: 'FF1E3A8A' }) },
    { values: [second!], style: arial(11, { bold: true, color: SLATE }) },
    { values: [third!], style: arial(10, legal ? { color: SLATE } : stamp) },
    { values: [fourth], style: arial(9, stamp) },
    { values: [] },
  ]
}

/**
 * Must match the cells of a row from `recapOf`: five for the person, five amounts and the joining
 * date.
 */
const heads = [
  'No.',
  'No. Anggota',
  'Nama Lengkap',
  'Klasifikasi',
  'Status',
  'Simpanan Pokok (Rp)',
  'Simpanan Wajib (Rp)',
  'Simpanan Sukarela (Rp)',
  'Simpanan Lainnya (Rp)',
  'Total Simpanan (Rp)',
  'Bergabung Pada',
]
const centred: CellStyle = { align: 'center' }
/**
 * One style for each of the 11 columns. The column's own part is spread last, so its alignment and
 * number format win over whatever `style` brings.
 */
const across = (style: CellStyle) =>
  [centred, centred, {}, {}, centred, rupiah, rupiah, rupiah, rupiah, rupiah, centred].map((own) =>
    arial(9, { ...style, ...own }),
  )

/**
 * Builds the summary, the column heads, the striped member rows and the row of sums. With no
 * members the heads and the zero sums are still there.
 */
function recapRows(members: CoopMember[]): WorkbookRow[] {
  const { rows, counts, sums } = recapOf(members)
  const label = arial(9, { bold: true, color: SLATE, fill: 'FFF8FAFC', borders: { bottom: hairline, right: hairline } })
  const value = arial(9, { bold: true, color: INK, borders: { bottom: hairline } })
  const borders = { top: hairline, right: hairline, bottom: hairline, left: hairline }
  const stripes = ['FFF8FAFC', 'FFFFFFFF'].map((fill) => across({ fill, borders }))
  // The summary has four lines but only three counts, so the last gets blanks on the left.
  // `toSpliced(3, 1)` takes out the sum of other kinds, so that the fourth line shows the grand
  // total; with 50,000 in Pokok and 10,000 in other kinds it reads 60,000.
  return [
    {
      values: ['RINGKASAN OPERASIONAL KOPERASI'],
      style: arial(10, { bold: true, fill: 'FFF1F5F9', borders: { bottom: hairline } }),
    },
    ...['Pokok', 'Wajib', 'Sukarela', 'Simpanan'].map((kind, place) => ({
      values: [...(counts[place] ?? ['', '']), '', `Total ${kind} Terkumpul`, sums.toSpliced(3, 1)[place]!],
      style: [label, value, value, label, { ...value, ...rupiah }],
    })),
    { values: [] },
    {
      values: heads,
      style: arial(9, {
        ...centred,
        bold: true,
        color: 'FFFFFFFF',
        fill: 'FF4F46E5',
        isWrapped: true,
        borders: { bottom: { color: INK, isMedium: true } },
      }),
    },
    ...rows.map(({ person, amounts, joined }, place) => ({
      values: [...person, ...amounts, joined],
      style: stripes[place % 2],
    })),
    { values: [] },
    {
      values: ['TOTAL AKUMULASI', '', '', '', '', ...sums, ''],
      style: across({
        bold: true,
        color: 'FF1E1B4B',
        fill: 'FFEEF2F6',
        borders: { top: { color: GREY }, bottom: { color: INK, isDouble: true } },
      }),
    },
  ]
}

/**
 * Cells follow the order of `IMPORT_COLUMNS`, since the template picks them by position.
 */
const examples = [
  ['001', 'SISWA', '12345', 'siswa@sekolah.sch.id', '081234567890', 'Jl. Pendidikan No. 1'],
  ['002', 'GURU', '198001012005011001', 'guru@sekolah.sch.id', '081234567891', 'Jl. Guru No. 2'],
]

export async function downloadMemberImportTemplate() {
  // The first three columns, `memberNo`, `type` and `identityNo`, are the required ones. All are
  // text: as a number "001" would lose its zeros, and an 18-digit identity number exceeds the 15
  // digits a spreadsheet keeps.
  const columns = IMPORT_COLUMNS.map((header, place) => {
    return { header, accessor: (row: string[]) => row[place], required: place < 3, isText: true }
  })
  try {
    const instruction = 'Isi kolom bertanda kuning (Wajib). Kolom optional dapat dikosongkan.'
    await downloadImportTemplate(columns, examples, 'Template_Impor_Anggota_Koperasi', instruction)
    toast.success('Template impor berhasil diunduh!')
  } catch (error) {
    logger.error('Failed to make the import template', error)
    toast.error('Gagal mengunduh template.')
  }
}

/** The rows below the column heads, each with its number in the file, and apart those that have lost digits. */
export async function parseMemberImportFile(file: Blob) {
  const { rows: cells } = await readSheet(file)
  // The heads are looked for by content, so lines above them, such as an instruction, do no harm.
  const head = cells.findIndex((row) => row.some((cell) => sheetText(cell) === 'memberNo'))
  if (head < 0) throw new Failure('Kolom memberNo tidak ditemukan. Gunakan template Excel yang disediakan.')
  // Puts each row's number in the file in front as an extra column, headed `row`, so that it
  // survives into the records. Index 3 becomes row 4. Blank rows turn into empty arrays but keep
  // their place.
  const numbered = cells.map((row, place) => (row.some(sheetText) ? [place === head ? 'row' : place + 1, ...row] : []))
  const { records, refused } = sheetRecords(numbered, 'memberNo')
  // A file whose rows were all refused isn't empty: it goes on, so that the caller receives the
  // reasons.
  if (!records.length && !refused.length) throw new Failure('File Excel tidak berisi data anggota.')
  // Looked up in `cells`, not in `numbered`, where the added column would shift it by one. The
  // refused rows below are read from `cells` too, with `row - 1` because row numbers start at 1.
  const numberColumn = cells[head]!.map(sheetText).indexOf('memberNo')
  return {
    rows: records.map((record) => {
      // Keeps the known columns alone, as text; any extra column in the file is dropped.
      const fields = Object.fromEntries(IMPORT_COLUMNS.map((column) => [column, sheetText(record[column])]))
      return { ...fields, row: Number(record.row) } as MemberImportRow
    }),
    refused: refused.map(({ row, message }) => ({
      row,
      memberNo: sheetText(cells[row - 1]![numberColumn]),
      error: message,
    })),
  }
}
