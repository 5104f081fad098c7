// The savings' cash movements of a period, as a spreadsheet or a drawn PDF.
import toast from 'react-hot-toast'

import type { ShownSigners } from '@/cooperative/papers/CoopPaperDialog'
import { inks, openCoopReport, reportTable } from '@/cooperative/papers/drawnReport'
import { formatCoopDocDate, formatCoopDocDateTime } from '@/cooperative/rules'
import { saveFile } from '@/core/files'
import { logger } from '@/core/logger'
import { errorText } from '@/core/request'
import { signerForms, signers, text } from '@/print/pdf/writer'
import { exportToExcel, type ExportColumn } from '@/print/xlsx/export.utils'

import { savingsApi } from './api'
import {
  cleanTransactionMemo,
  formatRupiahRounded,
  isMoneyIn,
  signedRupiah,
  totalsOf,
  type SavingMutasiRow,
} from './rules'

/**
 * Shown instead of making a file when the period holds no rows.
 */
export const NO_MOVEMENTS = 'Tidak ada transaksi pada periode yang dipilih.'
export const RECAP_TITLE = 'LAPORAN REKAPITULASI MUTASI KAS SIMPANAN KOPERASI'

export const periodText = (start: string, end: string) => `${formatCoopDocDate(start)} s/d ${formatCoopDocDate(end)}`
/**
 * Takes the dates as they come, not formatted like the period text, and leaves out the extension,
 * which `savePdf` adds itself.
 */
export const recapFileName = (start: string, end: string) => `REKAP_MUTASI_KAS_KOPERASI_${start}_sd_${end}`
/**
 * Follows `isMoneyIn`, so interest also reads `SETORAN` and a fee reads `PENARIKAN`.
 */
export const directionOf = (row: SavingMutasiRow) => (isMoneyIn(row) ? 'SETORAN' : 'PENARIKAN')

/**
 * The figures keep the order of these keys, and the PDF sets them from left to right in it. With
 * deposits of 50.000 and withdrawals of 20.000 they read `+Rp 50.000`, `-Rp 20.000` and a net of
 * `Rp 30.000`.
 */
export function recapSummary(rows: SavingMutasiRow[]) {
  const { deposits, withdrawals } = totalsOf(rows)
  return {
    'Total Transaksi': `${rows.length} Data`,
    'Total Setoran (+)': `+${formatRupiahRounded(deposits)}`,
    'Total Penarikan (-)': `-${formatRupiahRounded(withdrawals)}`,
    'Mutasi Netto': formatRupiahRounded(deposits - withdrawals),
  }
}

/** Reads the period itself, and tells how it went. */
export async function exportSavingMutasiRecap(
  format: 'PDF' | 'EXCEL',
  start: string,
  end: string,
  shown?: ShownSigners,
) {
  // Covers the reading, the drawing and the saving alike, so a failure in any of them is logged
  // and shown as a toast, and the caller gets no rejection.
  try {
    const rows = await savingsApi.movements(start, end)
    if (!rows.length) return void toast.error(NO_MOVEMENTS)
    // Both writers are called with the same arguments, but the sheet takes no signers and ignores
    // `shown`. Awaiting the writer keeps the success toast from showing before it has finished.
    await (format === 'PDF' ? savePdf : saveSheet)(rows, periodText(start, end), recapFileName(start, end), shown)
    toast.success('Rekap mutasi kas berhasil diunduh.')
  } catch (error) {
    logger.error('Failed to export the cash recap', error)
    toast.error(errorText(error, 'Gagal mengekspor rekap mutasi kas.'))
  }
}

/**
 * Puts deposits and withdrawals in separate columns, as plain numbers that a spreadsheet can add
 * up, and closes with a total line.
 */
function saveSheet(rows: SavingMutasiRow[], period: string, fileName: string) {
  const { deposits, withdrawals } = totalsOf(rows)
  const heads = [
    'No',
    'Tanggal & Waktu',
    'No. Anggota',
    'Anggota',
    'Rekening',
    'Jenis',
    'Setoran (Rp)',
    'Penarikan (Rp)',
    'Keterangan',
  ]
  // Each line holds nine cells in the order of `heads`, because the columns find their cell by
  // place alone. A withdrawal of 20.000 fills the two money cells with 0 and 20000.
  const lines = rows.map((row, place) => [
    place + 1,
    formatCoopDocDateTime(row.date),
    row.memberNo,
    row.memberName,
    row.savingType || '-',
    directionOf(row),
    ...(isMoneyIn(row) ? [row.amount, 0] : [0, row.amount]),
    cleanTransactionMemo(row.description),
  ])
  // Needs the same nine cells; the empty ones keep both totals under their own columns.
  const total = [
    '',
    'TOTAL',
    '',
    '',
    '',
    '',
    deposits,
    withdrawals,
    `Mutasi Netto: ${formatRupiahRounded(deposits - withdrawals)}`,
  ]
  // Only the first column, the running number, gets a fixed width.
  const columns = heads.map((header, place): ExportColumn<(string | number)[]> => ({
    header,
    accessor: (line) => line[place],
    width: place ? undefined : 6,
  }))
  return exportToExcel([...lines, total], columns, fileName, `${RECAP_TITLE} (${period})`)
}

/**
 * Draws from top to bottom: title, period, four figures, table, signatures. Every position hangs
 * on the `y` that the opened report returns, so a taller letterhead moves them all.
 */
async function savePdf(rows: SavingMutasiRow[], period: string, fileName: string, shown?: ShownSigners) {
  const { doc, y, settings, placeAndDate } = await openCoopReport('portrait', '/logo.png')
  text(doc, RECAP_TITLE, 105, y, { size: 11, bold: true, align: 'center' })
  text(doc, `Periode: ${period}`, 105, y + 5, { size: 8.5, align: 'center' })
  // The four centres lie 45 apart, at 37.5, 82.5, 127.5 and 172.5, evenly around the title's
  // centre at 105. A fifth figure would need new spacing.
  Object.entries(recapSummary(rows)).forEach(([label, value], place) => {
    text(doc, label.toUpperCase(), 37.5 + place * 45, y + 12, { size: 7, align: 'center', color: inks.label })
    text(doc, value, 37.5 + place * 45, y + 16.5, { bold: true, align: 'center' })
  })
  // The seven cells of a body row must follow the order of these columns. Name and number share
  // one cell on two lines, and the memo column has no width of its own. The returned `end` decides
  // where the signatures go.
  const end = reportTable(doc, {
    startY: y + 21,
    size: 7,
    columns: [
      ['No', 'center', 10],
      ['Tanggal & Waktu', 'left', 24],
      ['Anggota', 'left', 42],
      ['Rekening', 'left', 20],
      ['Jenis', 'center', 20],
      ['Nominal', 'right', 24],
      ['Keterangan', 'left'],
    ],
    body: rows.map((row, place) => [
      place + 1,
      formatCoopDocDateTime(row.date),
      `${row.memberName}\nNo. ${row.memberNo}`,
      row.savingType || '-',
      directionOf(row),
      signedRupiah(row),
      cleanTransactionMemo(row.description),
    ]),
  })
  // Keeps the signatures from running off the foot of the page. A table ending at 240 still has
  // them at 255; one ending at 241 sends them to 30 on a new page.
  if (end > 240) doc.addPage()
  const { ketua, bendahara, kepsek } = settings.signatures
  // Listed in the order of the columns below, left, middle, right, since the filter matches them
  // by place. Only an explicit false hides a signer, so without `shown` all three sign.
  const isShown = [shown?.showSignerLeft, shown?.showSignerBottom, shown?.showSignerRight]
  // Each signer has a fixed `x`, so hiding one leaves a gap and does not move the others.
  const columns = [
    { x: 45, above: 'Diverifikasi oleh,', role: 'Ketua Koperasi', name: ketua },
    { x: 105, above: 'Mengetahui / Menyetujui,', role: 'Kepala Sekolah', name: kepsek },
    { x: 165, above: placeAndDate, role: 'Bendahara Koperasi', name: bendahara },
  ].filter((_, place) => isShown[place] !== false)
  signers(doc, end > 240 ? 30 : end + 15, signerForms.tall, columns)
  await saveFile(doc.output('blob'), `${fileName}.pdf`)
}
