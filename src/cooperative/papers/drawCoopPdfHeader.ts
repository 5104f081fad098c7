import { coopContactLine, type CoopSettings } from '@/cooperative/settings/rules'
import { image, text, type PdfDocument, type TextStyle } from '@/print/pdf/writer'

const indigo = [79, 70, 229] as const

/** Draws the cooperative's letterhead on the current page and returns the y below it. Landscape pages end at 282. */
export function drawCoopPdfHeader(
  doc: PdfDocument,
  settings: CoopSettings,
  logo: string | null,
  startY = 15,
  right = 195,
) {
  const { cooperative_name: name, cooperative_legal_no: legalNo, cooperative_address: address } = settings
  doc.setFont('helvetica')
  if (!image(doc, logo, { x: 15, y: startY - 7, width: 18, height: 18 })) {
    doc.setFillColor(...indigo).circle(24, startY, 9, 'F')
    doc.setDrawColor(255).setLineWidth(0.5).circle(24, startY, 8, 'S')
    text(doc, name.trim()[0] ?? 'K', 22.5, startY + 3.5, { size: 10, bold: true, color: 255 })
  }

  // What is too long for one line pushes the rest down.
  const width = right - 38
  let y = text(doc, name.toUpperCase(), 38, startY, { size: 13, bold: true, color: [30, 58, 138], width })
  const detail: TextStyle = { size: 9, color: [71, 85, 105], width, step: 4.5 }
  for (const line of [legalNo && `Badan Hukum: ${legalNo}`, address, coopContactLine(settings)]) {
    if (line) y = text(doc, line, 38, y + 4.5, detail)
  }

  y += 6
  doc
    .setDrawColor(...indigo)
    .setLineWidth(0.8)
    .line(15, y, right, y)
  doc
    .setDrawColor(148, 163, 184)
    .setLineWidth(0.2)
    .line(15, y + 0.8, right, y + 0.8)
  return y + 8
}
