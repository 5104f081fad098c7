/*
 * Draws a paper as a PDF with text and tables, separately from the on-screen sheet. The heading
 * and identity lines come first, then the tables from top to bottom, each starting below the end
 * of the last, and finally the signatures. If the signatures no longer fit, the whole document is
 * drawn a second time with the last rows moved to a new page beside them.
 */
import { openPdf, pageSize, pdfText, table, text, type PdfDocument } from '@/print/pdf/writer'

import { identityLines, type Paper, type PaperTable } from './papers'
import type { KurikulumSigners } from './rules'

const MARGIN = 14
/** From the top of the signatures to the principal's NIP, and the margin below it. */
const SIGNATURES = 69 + 8

/** So many rows go on to the next page with the signatures, which say nothing on a page of their own. */
const CARRIED = 2

/** Draws the criteria, or the yearly or semester programme. */
export async function buildPaperPdf(paper: Paper, signers: KurikulumSigners, isCarrying = false) {
  const doc = await openPdf(paper.orientation)
  const { width } = pageSize(doc)
  text(doc, signers.sekolahNama.toUpperCase(), width / 2, 15, { size: 13, bold: true, align: 'center' })
  text(doc, paper.heading, width / 2, 22, { size: 11, bold: true, align: 'center' })
  doc.setLineWidth(0.5).line(MARGIN, 25, width - MARGIN, 25)

  // Start and end of the two identity columns. At a width of 210 they run from 14 to 113 and from
  // 115 to 196, so there is room for two groups of lines and no more.
  const sides = [
    [MARGIN, width / 2 + 8],
    [width / 2 + 10, width - MARGIN],
  ] as const
  identityLines(paper).forEach((lines, side) => {
    const [x, end] = sides[side]!
    lines.forEach(([label, value], line) => {
      text(doc, label, x, 32 + 5 * line)
      // A long name is written smaller, so that it neither leaves the page nor runs into its neighbour.
      const size = 9.5 * Math.min(1, (end - x - 26) / doc.setFontSize(9.5).getTextWidth(pdfText(`: ${value}`)))
      // The value starts 26 after its label. In a column from 14 to 113 that leaves 73, so a text
      // measuring 100 at size 9.5 is written at 9.5 × 0.73, about 6.9. Shorter texts keep 9.5.
      text(doc, `: ${value}`, x + 26, 32 + 5 * line, { size })
    })
  })

  // The bottom of the identity block. The first table starts 6 below it, at 42 or 43.
  let end = paper.kind === 'KKTP' ? 36 : 37
  for (const one of paper.tables) {
    // When carrying, the last table gives up its final rows: 10 rows are split into 8 and 2. With
    // two rows or fewer nothing is kept, and the table moves to the new page whole.
    const kept = isCarrying && one === paper.tables.at(-1) ? one.body.slice(0, -CARRIED) : one.body
    const carried = one.body.slice(kept.length)
    // The foot is taken off the first part of a split table, so that it is printed once, under the
    // carried rows.
    if (kept.length) end = drawTable(doc, carried.length ? { ...one, body: kept, foot: undefined } : one, end + 6)
    if (carried.length) end = drawTable(doc.addPage(), { ...one, body: carried }, 15)
  }
  const isAlone = end + 10 > lowestSignatures(doc, paper)
  // The second pass starts a fresh document and has isCarrying set, so there is at most one
  // redraw.
  if (isAlone && !isCarrying) return buildPaperPdf(paper, signers, true)
  drawSignatures(doc, end + 10, paper, signers)
  return doc
}

/**
 * Returns where the table ended, from which the caller places what follows. The foot goes in as a
 * last body row with its own shading, so it appears once after the rows.
 */
export function drawTable(doc: PdfDocument, { columns, body, foot, size, isTight }: PaperTable, startY: number) {
  const shaded = { fillColor: 235, textColor: 0, fontStyle: 'bold' } as const
  return table(doc, {
    startY,
    margin: { top: 15, right: MARGIN, bottom: 12, left: MARGIN },
    head: [columns.map(({ head }) => head)],
    body: foot ? [...body, foot.map((content) => ({ content, styles: shaded }))] : body,
    // With the usual padding a week's column breaks inside "Jul".
    styles: {
      fontSize: size,
      lineColor: 0,
      lineWidth: 0.2,
      ...(isTight && { cellPadding: { horizontal: 0.5, vertical: 1.5 } }),
    },
    headStyles: { ...shaded, lineWidth: 0.2, halign: 'center', valign: 'middle' },
    columnStyles: Object.fromEntries(
      columns.map(
        ({ width, isCentred }, i) =>
          [i, { cellWidth: width ?? 'auto', halign: isCentred ? 'center' : 'left' }] as const,
      ),
    ),
  }).endY
}

/**
 * The lowest start that still leaves room for the signatures. Landscape at a height of 210 gives
 * 210 - 77 = 133.
 */
const lowestSignatures = (doc: PdfDocument, { orientation }: Paper) =>
  orientation === 'portrait' ? 200 : pageSize(doc).height - SIGNATURES

function drawSignatures(doc: PdfDocument, y: number, { context }: Paper, signers: KurikulumSigners) {
  const { width } = pageSize(doc)
  // Each line needs an offset at the same index, measured down from y.
  const column = (x: number, align: 'left' | 'center', offsets: number[], lines: string[]) =>
    lines.forEach((line, i) => text(doc, line, x, y + offsets[i]!, { size: 9, align }))
  // The jump from 10 to 28 leaves space to sign above the name.
  const upper = [5, 10, 28, 33]
  column(25, 'left', upper, [
    'Diverifikasi oleh,',
    'Wakasek Bidang Kurikulum',
    signers.wakaNama,
    `NIP. ${signers.wakaNip}`,
  ])
  column(width - 75, 'left', upper, [
    'Disusun oleh,',
    'Guru Mata Pelajaran',
    context.teacher,
    `NIP. ${context.nip || '-'}`,
  ])
  // Starts at 42, below the last upper line at 33. Its final offset of 69 is the one counted in
  // SIGNATURES, so both have to change together.
  column(
    width / 2,
    'center',
    [42, 47, 64, 69],
    ['Mengetahui / Menyetujui,', 'Kepala Sekolah', signers.kepsekNama, `NIP. ${signers.kepsekNip}`],
  )
}
