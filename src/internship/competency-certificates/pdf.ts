/*
 * Draws the certificate or the statement letter as a PDF, for one student or a list, through one
 * shared `build`. A certificate takes a front and a back page, a letter normally one. The drawing
 * functions pass a running height in millimetres from one step to the next, so their order decides
 * the layout. Wording and line spacing come from the layout module, while positions on the page
 * are set here.
 */
import { getUkkEdition } from '@/internship/competency-exam/rules'
import type { LetterheadInfo } from '@/print/letterhead/rules'
import { drawPdfKopSurat } from '@/print/pdf/letterhead'
import { image, letPageDraw, openPdf, table, text, type PdfDocument } from '@/print/pdf/writer'

import { loadTutWuriEmblem } from './emblem'
import {
  backSigners,
  backTitle,
  band,
  frontLines,
  frontSigners,
  letterText,
  unitHeads,
  type Line,
  type Signer,
} from './layout'
import { certificateFileName, unitVerdictOf, type UkkCertificateData } from './rules'

export type DocumentOptions = {
  editionId: string
  templateType: 'sertifikat' | 'suket_lampiran_2'
  /** The statement letter's. */
  letterhead?: LetterheadInfo
  logoDaerahBase64?: string | null
  logoSekolahBase64?: string | null
  /**
   * Receives the number of documents finished, from 1 up to the length of the list.
   */
  onProgress?: (done: number) => void
}

export const buildUkkCertificatePdf = (data: UkkCertificateData, options: DocumentOptions) =>
  build([data], data.siswa.nama_siswa, options)

export const buildUkkCertificateClassPdf = (list: UkkCertificateData[], className: string, options: DocumentOptions) =>
  build(list, `SEKELAS ${className || 'Kelas'}`, options)

async function build(list: UkkCertificateData[], name: string, options: DocumentOptions) {
  const [doc, emblem] = await Promise.all([openPdf(), loadTutWuriEmblem()])
  const isLetter = options.templateType === 'suket_lampiran_2'
  for (const [place, data] of list.entries()) {
    // The new document already has its first page, so one is added just from the second student
    // on.
    if (place) doc.addPage()
    if (isLetter) drawUkkStatementLetterPage(doc, data, options)
    else {
      drawUkkCertificatePage(doc, data, options, emblem)
      drawUkkCertificateBackPage(doc.addPage(), data)
    }
    options.onProgress?.(place + 1)
    // Pauses between documents so that the page can show the progress before the next one is
    // drawn.
    await letPageDraw()
  }
  return { blob: doc.output('blob'), filename: certificateFileName(isLetter, name) }
}

/** Centred lines. One that wraps pushes the rest down. */
const drawLines = (doc: PdfDocument, lines: Line[], x: number, top: number, width: number) =>
  lines.reduce((y, { words, gap, ...style }) => text(doc, words, x, y + gap, { ...style, align: 'center', width }), top)

function drawSigners(doc: PdfDocument, signers: Signer[], columns: number[], top: number, room = 14) {
  // The lowest end of all upper texts, so that signatures and names share one height even where
  // one signer has more lines or a name wraps.
  const end = Math.max(...signers.map(({ above }, place) => drawLines(doc, above, columns[place]!, top, 74)))
  signers.forEach(({ signature, below }, place) => {
    // 32 mm wide and centred on the column. With `room` 14 it covers 1.5 to 15.5 mm below `end`,
    // and the names start at 18.5, whether or not there is an image.
    image(doc, signature, { x: columns[place]! - 16, y: end + 1.5, width: 32, height: room })
    drawLines(doc, below, columns[place]!, end + room + 4.5, 74)
  })
}

/** Signatures stand low on the page, and on the next one where a long table leaves no room. */
function signingHeight(doc: PdfDocument, after: number, highest: number) {
  // `highest` is the least distance from the top. With 230, a table giving 212 signs at 230, one
  // giving 247 signs at 247, and one giving 257 moves to a new page at 30.
  if (after <= 252) return Math.max(after, highest)
  doc.addPage()
  return 30
}

function drawUkkCertificatePage(
  doc: PdfDocument,
  data: UkkCertificateData,
  { editionId }: DocumentOptions,
  emblem?: string,
) {
  for (const [colour, corners] of band) {
    // The first corner moves the pen and the others draw lines to it: `0,0 14,0` becomes `m
    // [0,0]`, `l [14,0]`. Filling closes the shape, so the first corner is not repeated.
    const path = corners
      .split(' ')
      .map((corner, place) => ({ op: place ? 'l' : 'm', c: corner.split(',').map(Number) }))
    doc
      .setFillColor(...colour)
      .path(path)
      .fill()
  }
  // Without an emblem a disc with the motto fills the same 20 mm square, so the lines below keep
  // their place.
  if (!image(doc, emblem, { x: 110, y: 12, width: 20, height: 20 })) {
    doc.setFillColor(2, 132, 199).circle(120, 22, 10, 'F')
    text(doc, 'TUT WURI HANDAYANI', 120, 23.2, { size: 4.5, bold: true, color: 255, align: 'center' })
  }
  const edition = getUkkEdition(editionId)
  const end = drawLines(doc, frontLines(data, edition), 120, 38, 140)
  drawSigners(doc, frontSigners(data, edition), [82, 162], end + 6)
}

const unitTable = {
  margin: { top: 20, right: 20, bottom: 15, left: 20 },
  headStyles: { fontSize: 8.5, halign: 'center' },
} as const

function drawUkkCertificateBackPage(doc: PdfDocument, data: UkkCertificateData) {
  drawLines(doc, backTitle, 105, 22, 170)
  const { endY } = table(doc, {
    ...unitTable,
    startY: 34,
    head: [unitHeads.slice(0, 2)],
    body: data.ukk.unit_kompetensi.map(({ kode_unit, judul_unit }) => [kode_unit, judul_unit]),
    styles: { fontSize: 8, lineColor: 0, lineWidth: 0.3 },
    headStyles: { ...unitTable.headStyles, lineWidth: 0.3 },
    columnStyles: { 0: { cellWidth: 38, halign: 'center' } },
  })
  drawSigners(doc, backSigners(data), [60, 150], signingHeight(doc, endY + 12, 230))
}

function drawUkkStatementLetterPage(doc: PdfDocument, data: UkkCertificateData, options: DocumentOptions) {
  const said = letterText(data)
  const { letterhead, logoDaerahBase64, logoSekolahBase64 } = options
  let y = drawPdfKopSurat(doc, 210, null, letterhead, logoDaerahBase64, logoSekolahBase64, true)
  // The title is drawn first, while the height of this text is being worked out.
  y = text(doc, said.opening, 20, drawLines(doc, said.title, 105, y + 10, 170) + 9, { width: 170 })
  y = table(doc, {
    startY: y + 4,
    theme: 'plain',
    margin: { left: 22, right: 22 },
    body: said.facts.map(([label, value]) => [label, `:  ${value}`]),
    styles: { fontSize: 9.5, lineWidth: 0, cellPadding: 1 },
    columnStyles: { 0: { cellWidth: 38, fontStyle: 'bold' } },
  }).endY
  // The sentence is drawn while `startY` is computed, so the table begins below it even if it
  // wraps. The verdict depends on a unit's position: with a score of 70 and a passing predicate,
  // the first eight units read `Kompeten` and the ninth `Belum Kompeten`.
  y = table(doc, {
    ...unitTable,
    startY: text(doc, said.sentence, 20, y + 4, { width: 170, step: 4.5 }) + 6.5,
    head: [unitHeads],
    body: data.ukk.unit_kompetensi.map((unit, place) => [unit.kode_unit, unit.judul_unit, unitVerdictOf(data, place)]),
    styles: { fontSize: 8, lineWidth: 0.25 },
    headStyles: { ...unitTable.headStyles, lineWidth: 0.25 },
    columnStyles: { 0: { cellWidth: 36, halign: 'center' }, 2: { cellWidth: 34, halign: 'center', fontStyle: 'bold' } },
  }).endY
  y = text(doc, said.closing, 20, y + 6, { size: 9 })
  drawSigners(doc, [said.signer], [155], signingHeight(doc, y + 12, 235), 19)
}
