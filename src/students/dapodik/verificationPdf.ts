/*
 * Draws the verification sheet as a landscape PDF and returns it as a blob. Heading, facts and
 * instruction come first, then one table with all classes, whose end decides where the signatures
 * go. The footers are drawn last, because they name the total of pages, which the table and the
 * signatures can both raise.
 */
import { openPdf, table, text, type PdfCell, type PdfDocument } from '@/print/pdf/writer'
import { signerNumber, type SignerBlock } from '@/print/signers/rules'

import { drawLetterheadLandscape, italic } from './drawnLetterhead'
import { DOTS } from './paper'
import {
  nameInDapodik,
  nikOf,
  otherDifferences,
  SHEET_AUDIENCE,
  SHEET_TITLE,
  sheetLinesByClass,
  supportingPapers,
  type SheetLine,
} from './rules'
import type { VerifikasiSheetInput } from './VerifikasiSheet'

/**
 * These keys are the headings of the tick columns and set their number. The `colSpan` of 5 in the
 * heading, the `colSpan` of 12 in `classRows` and the column styles must change along with them.
 */
const papers = Object.keys(supportingPapers)
/**
 * Spans both rows of the heading, so the second row lists only the seven columns beneath the two
 * wide cells.
 */
const tall = (content: string) => ({ content, rowSpan: 2 })
const head: PdfCell[][] = [
  [
    tall('No'),
    tall('NISN & NIK'),
    { content: 'Perbandingan Nama Siswa', colSpan: 2 },
    tall('Rombel'),
    { content: 'Ceklis Berkas Autentik (Upload / Fisik)', colSpan: 5 },
    tall('Catatan Validasi / Nama Benar Sesuai Berkas'),
    tall('Paraf'),
  ],
  ['Nama di Dapodik (Port 5774)', 'Nama di Kelvora (Sekolah)', ...papers],
]
/**
 * No padding at the sides, so that the brackets have the whole width of 10.
 */
const box = { cellWidth: 10, halign: 'center', font: 'courier', cellPadding: { vertical: 1.5, horizontal: 0 } } as const

/**
 * Gives a band across all twelve columns with the name and size of the class, then a row for each
 * student. `lines` must not be empty, as the name is read from its first entry.
 */
function classRows(lines: SheetLine[]): PdfCell[][] {
  const content = `ROMBONGAN BELAJAR DAPODIK: ${lines[0]!.rombel.toUpperCase()} (${lines.length} Siswa)`
  return [
    [
      {
        content,
        colSpan: 12,
        styles: { fontStyle: 'bold', fontSize: 7.5, fillColor: [226, 232, 240], halign: 'left' },
      },
    ],
    ...lines.map(({ row, number, rombel }) => {
      const others = otherDifferences(row)
      // Without other differences `others` is empty and so is the part after it, which leaves two
      // lines in the cell instead of three.
      const numbers = `${row.nisn || '-'}\nNIK: ${nikOf(row)}${others && `\n*Beda: ${others}`}`
      // Twelve cells to match the heading: five of data, five boxes to tick, and two left empty
      // for handwriting.
      return [
        number,
        numbers,
        nameInDapodik(row),
        row.kelvoraRaw?.nama_siswa || '-',
        rombel,
        ...papers.map(() => '[  ]'),
        '',
        '',
      ]
    }),
  ]
}

/** All students in one table, whatever layout the screen shows. */
export async function buildVerifikasiSheetPdf(input: VerifikasiSheetInput) {
  const doc = (await openPdf('landscape')).setFont('times')
  const title = { align: 'center', bold: true } as const
  // The letterhead is drawn while the arguments are evaluated, so it comes before the title and
  // supplies its height. 148.5 is the middle of a sheet 297 wide.
  let y = text(doc, SHEET_TITLE, 148.5, drawLetterheadLandscape(doc, input), { ...title, size: 11.5 }) + 4.5
  y = text(doc, SHEET_AUDIENCE, 148.5, y, title) + 4
  italic(doc, `Nomor: ${input.documentNumber}`, 148.5, y, { size: 8, align: 'center' })
  y += 4.5
  // Fills the box and strokes its outline. The facts must be drawn after it, or the fill would
  // cover them.
  doc.setFillColor(248, 250, 252).setLineWidth(0.2).rect(14, y, 269, 7, 'FD')
  // An empty filter is written out as "all", so that the printed sheet still says what it covers.
  const facts = [
    `Kategori Selisih: ${input.activeFilterLabel || 'Semua Selisih Atribut'}`,
    `Rombel: ${input.activeRombel || 'Semua Rombel'}`,
    `Tingkat: ${input.activeTingkat || 'Semua Tingkat'}`,
    `Total Siswa Terfilter: ${input.students.length} Siswa`,
    `Tanggal Penarikan/Cetak: ${input.titimangsaDate}`,
  ]
  text(doc, facts.join('   |   '), 17, y + 4.5, { size: 8 })
  drawInstruction(doc, y + 10)

  // The column widths add up to 269, which is 297 less the two side margins of 14 and also the
  // width of the box above. The start at 15.5 leaves room for the two lines of instruction, at 10
  // and 13.
  const { endY } = table(doc, {
    startY: y + 15.5,
    margin: { top: 14, left: 14, right: 14, bottom: 22 },
    head,
    body: sheetLinesByClass(input.students).flatMap(classRows),
    styles: { fontSize: 7, lineWidth: 0.1, cellPadding: 1.5 },
    headStyles: { fontSize: 7.5, halign: 'center', valign: 'middle' },
    columnStyles: {
      0: { cellWidth: 7, halign: 'center' },
      1: { cellWidth: 28, font: 'courier' },
      2: { cellWidth: 46, fontStyle: 'bold' },
      3: { cellWidth: 46 },
      4: { cellWidth: 20, halign: 'center' },
      5: box,
      6: box,
      7: box,
      8: box,
      9: box,
      10: { cellWidth: 54 },
      11: { cellWidth: 18, halign: 'center' },
    },
  })
  drawSignatures(doc, input, endY)
  // Counted after the signatures, which may have added a page; an earlier count would make the
  // footers wrong. Pages are numbered from 1.
  const total = doc.getNumberOfPages()
  for (let page = 1; page <= total; page += 1) {
    italic(
      doc.setPage(page),
      `Lembar Verifikasi Data Wali Kelas — ${input.sekolah.nama} (Halaman ${page} dari ${total})`,
      14,
      202,
      { size: 7, color: 100 },
    )
  }
  return doc.output('blob')
}

/** The built-in fonts have no tick, so it is drawn. */
function drawInstruction(doc: PdfDocument, y: number) {
  const style = { size: 7.5, color: 80 }
  // The sentence is drawn in two pieces around the tick. The first returns the x where it ends;
  // the tick starts 0.4 further on and is 1.9 wide, so the second piece at 2.6 leaves a gap of
  // 0.3.
  const x = italic(
    doc,
    'Petunjuk Wali Kelas: Cocokkan data Dapodik vs Kelvora dengan dokumen fisik asli. Berikan centang [',
    14,
    y,
    style,
  )
  // Each pair is a step from the point before: 0.8 down to the baseline, then 1.9 up to the right.
  doc
    .setDrawColor(80)
    .setLineWidth(0.25)
    .lines(
      [
        [0.6, 0.8],
        [1.3, -1.9],
      ],
      x + 0.4,
      y - 0.8,
    )
  italic(
    doc,
    '] pada berkas pendukung yang telah dikumpulkan/diunggah (Ijazah, KK, KTP, NISN, Akta),',
    x + 2.6,
    y,
    style,
  )
  italic(doc, 'tuliskan perbaikan valid pada kolom catatan, dan bubuhkan paraf.', 14, y + 3, style)
}

/**
 * Keeps the signature blocks together, either below the table or all on a new page. The room is
 * worked out before anything is drawn, because the page must be added first.
 */
function drawSignatures(
  doc: PdfDocument,
  { signers, sekolah, titimangsaCity, titimangsaDate }: VerifikasiSheetInput,
  tableEnd: number,
) {
  const style = { size: 8.5, align: 'center', width: 75, step: 4 } as const
  const left = signers.operatorDapodik.roleTitle || 'Petugas Pendataan / Operator Dapodik'
  const right = signers.waliKelas.roleTitle || 'Wali Kelas'
  // Counts the lines beyond the first in the longer of the two titles, each of which takes a step
  // of 4.
  const furtherLines = Math.max(left.split('\n').length, right.split('\n').length) - 1
  // With titles of one line the table may end at 158 for two signers (158 + 6 + 31 = 195), or at
  // 132 with the principal (132 + 6 + 57 = 195). The limit stays above the footer at 202.
  const fits = tableEnd + 6 + (signers.includeKepsekTier ? 57 : 31) + 4 * furtherLines <= 195
  if (!fits) doc.addPage()
  const name = ({ personName, nip }: SignerBlock, x: number, y: number) => {
    text(doc, `( ${personName || DOTS} )`, x, y, { ...style, bold: true })
    text(doc, signerNumber(nip), x, y + 4, { ...style, size: 7.5 })
  }
  let y = text(doc, `${titimangsaCity}, ${titimangsaDate}`, 230.5, fits ? tableEnd + 6 : 20, style) + 4.5
  // The lower end of the two titles counts for both, so the names stand on one line even where one
  // title is longer. The 18 is the space for signing.
  y = Math.max(text(doc, left, 66.5, y, style), text(doc, right, 230.5, y, style)) + 18
  name(signers.operatorDapodik, 66.5, y)
  name(signers.waliKelas, 230.5, y)
  if (!signers.includeKepsekTier) return
  // Here `y` is still the line of the two names, so the principal's title starts 10 below it.
  y = text(
    doc,
    `Mengetahui / Mengesahkan,\n${signers.kepsek.roleTitle || `Kepala ${sekolah.nama}`}`,
    148.5,
    y + 10,
    style,
  )
  name(signers.kepsek, 148.5, y + 16)
}
