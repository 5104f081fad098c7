// What the report cards' pages have in common.
import { pdfText, text, type PdfDocument, type PdfTable, type TextStyle } from '@/print/pdf/writer'
import { cleanSignerNip } from '@/print/signers/rules'

import type { RaporPdf } from './rules'

export const finish = (doc: PdfDocument, filename: string): RaporPdf => ({
  blobUrl: URL.createObjectURL(doc.output('blob')),
  filename,
})

/** Printers leave the edge of the paper free. */
export const LAST_LINE = 289

export const margins = { top: 16, right: 14, bottom: 12, left: 14 }

export const blackLines = { lineColor: 0, lineWidth: 0.2, valign: 'middle' } satisfies PdfTable['styles']

/** Where a block of this height begins: at y, or at the top of a new page. */
export function roomFor(doc: PdfDocument, y: number, height: number) {
  if (y + height <= LAST_LINE) return y
  doc.addPage()
  return 20
}

const inFont = (doc: PdfDocument, size: number, bold = false) =>
  doc.setFont(doc.getFont().fontName, bold ? 'bold' : 'normal').setFontSize(size)

export const countLines = (doc: PdfDocument, value: string, width: number, size: number, bold = false): number =>
  inFont(doc, size, bold).splitTextToSize(pdfText(value), width).length

/** The height of one line in a table's cell, in millimetres. */
export const lineHeight = (size: number) => (size * 1.15 * 25.4) / 72

/** Writes one line, in smaller letters where it would be wider than `width`, and returns how wide it is. */
export function fitLine(doc: PdfDocument, value: string, x: number, y: number, style: TextStyle & { width: number }) {
  const { width, size = 8.5, ...rest } = style
  const length = inFont(doc, size, style.bold).getTextWidth(pdfText(value))
  text(doc, value, x, y, { ...rest, size: size * Math.min(1, width / length) })
  return Math.min(width, length)
}

type NameStyle = { size?: number; align?: 'left' | 'center'; underline?: [below: number, thickness: number] }

/** The name under a signature. Where nobody is recorded, a line to write it on. */
export function signerName(doc: PdfDocument, name: string, x: number, y: number, style: NameStyle = {}) {
  const { size = 8.5, align = 'left', underline } = style
  if (!name) return void text(doc, '.'.repeat(54), x, y, { size, align })
  const width = fitLine(doc, name, x, y, { size, align, bold: true, width: align === 'left' ? 202 - x : 150 })
  if (!underline) return
  const left = align === 'left' ? x : x - width / 2
  doc.setDrawColor(0).setLineWidth(underline[1])
  doc.line(left, y + underline[0], left + width, y + underline[0])
}

export const nipLine = (nip: string) => `NIP. ${cleanSignerNip(nip) || '-'}`

/** Two labelled values side by side, with a colon before each value. */
export const withColons = (rows: string[][]) =>
  rows.map(([label, value, otherLabel, otherValue]) => [label, ':', value, otherLabel, ':', otherValue])
