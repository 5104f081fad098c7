/*
 * Draws the minutes of an exam session as an A4 document, measured in millimetres. The wording
 * comes from `minutesText`; here it is only placed. A running height `y` goes down the page, and
 * each block starts from where the one before it ended, so the order of the calls is the order on
 * paper. Photos follow on a page of their own, if there are any.
 */
import { fetchImageAsDataUrl } from '@/print/capture/images'
import { drawPdfKopSurat } from '@/print/pdf/letterhead'
import { image, openPdf, pdfText, table, text, type PdfDocument } from '@/print/pdf/writer'

import { minutesText, type MinutesPaper } from './minutesText'

export type Logos = Partial<Record<'logoDaerahBase64' | 'logoSekolahBase64', string | null>>
type Said = ReturnType<typeof minutesText>

const centred = { align: 'center' } as const

export async function buildUkkMinutesPdf(paper: MinutesPaper, logos: Logos) {
  const said = minutesText(paper)
  const doc = await openPdf()
  const { logoDaerahBase64, logoSekolahBase64 } = logos
  let y = drawPdfKopSurat(doc, 210, null, paper.letterhead, logoDaerahBase64, logoSekolahBase64, true) + 6
  doc.setFont('times')
  text(doc, 'BERITA ACARA PELAKSANAAN', 105, y, { ...centred, size: 12, bold: true })
  text(doc, 'UJI KOMPETENSI KEAHLIAN (UKK)', 105, y + 5, { ...centred, size: 12, bold: true })
  text(doc, `Tahun Pelajaran ${paper.exam.year}`, 105, y + 10, { ...centred, size: 10 })
  y = text(doc, said.opening, 20, y + 18, { size: 10, width: 170, step: 5 })
  y =
    table(doc, {
      startY: y + 3,
      theme: 'plain',
      margin: { left: 20, right: 20 },
      styles: { fontSize: 9.5, cellPadding: 1.5, lineWidth: 0 },
      columnStyles: { 0: { cellWidth: 8, halign: 'center' }, 1: { cellWidth: 50, fontStyle: 'bold' } },
      body: said.facts.map(([label, value], place) => [`${place + 1}.`, label, `: ${value}`]),
    }).endY + 6
  for (const [title, note] of said.notes) {
    text(doc, title, 20, y, { size: 10, bold: true })
    y = paragraph(doc, note, y + 4) + 4
  }
  drawSigners(doc, said, paragraph(doc, said.closing, y) + 8)
  if (said.photos.length) await drawPhotos(doc.addPage(), said)
  return doc
}

/** Long notes go on over further pages. Returns where the next line would stand. */
function paragraph(doc: PdfDocument, words: string, top: number) {
  let y = top
  // Font and size are set before the split, because the line breaks depend on the width of the
  // letters.
  for (const line of doc.setFont('times', 'normal').setFontSize(9.5).splitTextToSize(pdfText(words), 170) as string[]) {
    if (y > 280) {
      doc.addPage()
      y = 25
    }
    y = text(doc, line, 20, y) + 4.5
  }
  return y
}

function drawSigners(doc: PdfDocument, { placeAndDate, signers }: Said, top: number) {
  // The signatures are kept together: a block that would start below 210 moves to a new page and
  // begins at 25.
  if (top > 210) doc.addPage()
  let y = text(doc, placeAndDate, 130, top > 210 ? 25 : top, { width: 60 }) + 5
  for (const row of signers) {
    const ends = row.map(({ role, name, below, signature }, column) => {
      const x = column ? 110 : 25
      text(doc, role, x, y)
      image(doc, signature, { x: x + 3, y: y + 1.5, width: 30, height: 14 })
      const end = text(doc, name, x, y + 19, { bold: true, width: 80 })
      return text(doc, below, x, end + 4, { size: 8.5, width: 80 })
    })
    // The next row starts below the longer of the two columns, so a name that wraps does not run
    // into it.
    y = Math.max(...ends) + 8
  }
}

async function drawPhotos(doc: PdfDocument, { annexTitle, annexLine, photos }: Said) {
  text(doc, annexTitle, 105, 20, { ...centred, size: 12, bold: true })
  text(doc, annexLine, 105, 25, centred)
  doc.setLineWidth(0.4).line(20, 28, 190, 28)
  // `Promise.all` keeps the order, so `pictures[place]` belongs to the photo at the same place.
  const pictures = await Promise.all(
    photos.map(async ({ address }) =>
      !address || address.startsWith('data:') ? address : fetchImageAsDataUrl(address),
    ),
  )
  photos.forEach(({ caption }, place) => {
    // Two photos a row, 70 apart: the fourth, at place 3, goes to the right column at 35 + 70 =
    // 105.
    const box = { x: place % 2 ? 106 : 20, y: 35 + Math.floor(place / 2) * 70, width: 78, height: 52 }
    // A picture that cannot be drawn leaves a grey box, and the caption is still printed under it.
    if (!image(doc, pictures[place], box)) {
      doc.setFillColor(241, 245, 249).setDrawColor(203, 213, 225).rect(box.x, box.y, box.width, box.height, 'FD')
      text(doc, `${pictures[place] ? '' : 'Foto '}Dokumentasi #${place + 1}`, box.x + 39, box.y + 27, centred)
    }
    text(doc, caption, box.x + 39, box.y + 56, { ...centred, size: 8.5, italic: true, width: 78 })
  })
}
