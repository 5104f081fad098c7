/*
 * Draws the minutes as a portrait PDF and returns it as a blob. The wording comes from
 * `minutesContent`; the code here places it from top to bottom, with `y` as a cursor that is moved
 * past what was drawn plus a gap. The steps therefore depend on their order. The signature blocks
 * come last and can start a new page.
 */
import { image, openPdf, table, text, type PdfDocument, type PdfTable } from '@/print/pdf/writer'
import { signerNumber, type SignerBlock } from '@/print/signers/rules'

import { drawLetterheadPortrait, italic } from './drawnLetterhead'
import { minutesContent, type BeritaAcaraInput } from './minutes'
import { DOTS } from './paper'

/**
 * Goes with the fixed positions below: on a sheet 210 wide, margins of 16 leave the text width of
 * 178, and 105 is the middle.
 */
const margin = { left: 16, right: 16 }
const centred = { align: 'center' } as const

export async function buildBeritaAcaraPdf(input: BeritaAcaraInput) {
  const { title, number, opening, identity, ages, grades, reconciliation, closing, captions } = minutesContent(input)
  const doc = (await openPdf()).setFont('times')
  let y = drawLetterheadPortrait(doc, input, input.cabangDinasWilayah)
  // Draws a bordered table at the present `y` and returns the position 5 below its end. It reads
  // `y` at the time of the call, so the caller must assign the result before it draws anything
  // further.
  const ruled = (
    { head, body }: { head: string[]; body: string[][] },
    styles: PdfTable['styles'],
    columnStyles?: PdfTable['columnStyles'],
  ) =>
    table(doc, {
      startY: y,
      margin,
      head: [head],
      body,
      columnStyles,
      styles: { lineColor: 0, lineWidth: 0.2, ...styles },
      headStyles: { textColor: 0, lineWidth: 0.2 },
    }).endY + 5

  y = text(doc, title, 105, y, { ...centred, bold: true, size: 11.5, width: 178 }) + 5
  // The number does not move the cursor; the 7 added for the opening makes room for it.
  italic(doc, number, 105, y, { ...centred, size: 9.5 })
  y = text(doc, opening, 16, y + 7, { size: 10, width: 178, step: 4.5 }) + 7.5
  y =
    table(doc, {
      startY: y,
      margin,
      theme: 'plain',
      body: Object.entries(identity).map(([label, value]) => [label, ':', value]),
      styles: { fontSize: 9.5, cellPadding: 1.2, lineWidth: 0 },
      columnStyles: { 0: { cellWidth: 42, fontStyle: 'bold' }, 1: { cellWidth: 4 } },
    }).endY + 5
  if (ages) {
    y = text(doc, ages.title, 16, y, { bold: true, size: 10 }) + 3
    y = ruled(ages, { fontSize: 9.5, halign: 'center', cellPadding: 2.5 })
    y = text(doc, ages.total, 16, y, { size: 9, width: 178 }) + 6
  }
  if (grades) {
    y = text(doc, grades.title, 16, y, { bold: true }) + 2.5
    y = ruled(
      grades,
      { fontSize: 8.5, halign: 'center', cellPadding: 1.8 },
      { 0: { halign: 'left', fontStyle: 'bold' } },
    )
  }
  if (reconciliation) y = ruled(reconciliation, { fontSize: 9.5, cellPadding: 2 })
  y = text(doc, closing, 16, y, { width: 178, step: 4.5 }) + 9.5

  // Hands back the position it was given, so that a page break can stand inside the expression for
  // a position.
  const onNewPage = (top: number) => {
    doc.addPage()
    return top
  }
  const { signers } = input
  // Past 200 the date and the signers go to a new page. The page is added while the arguments are
  // evaluated, before `text` draws, so the date lands on the new page.
  y = text(doc, `${signers.titimangsaCity}, ${signers.titimangsaDate}`, 156, y > 200 ? onNewPage(24) : y, centred) + 6
  drawSignerBlock(doc, signers.verifikatorData, 54, y, captions.verifier)
  drawSignerBlock(doc, signers.operatorDapodik, 156, y, captions.operator)
  if (input.includeKepsekTier)
    drawSignerBlock(doc, signers.kepsek, 105, y + 38 > 255 ? onNewPage(26) : y + 38, captions.principal)
  return doc.output('blob')
}

/**
 * Centres one signer's block on `x`. A missing caption and empty title lines are dropped. The
 * image follows the last title line, while the name and the number stay 28 and 32 below `top`, so
 * that blocks side by side line up whatever the length of their titles.
 */
export function drawSignerBlock(doc: PdfDocument, signer: SignerBlock, x: number, top: number, caption?: string) {
  const lines = [caption, ...(signer.roleTitle ?? '').split('\n')].filter(Boolean)
  const last = text(doc, lines.join('\n'), x, top, { ...centred, step: 4 })
  image(doc, signer.signatureImage, { x: x - 16, y: last + 1, width: 32, height: 14 })
  text(doc, signer.personName || DOTS, x, top + 28, { ...centred, bold: true })
  text(doc, signerNumber(signer.nip), x, top + 32, { ...centred, size: 9 })
}
