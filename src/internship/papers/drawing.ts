/*
 * Small helpers for the drawn papers: fallbacks for missing values, the underlined text and name
 * of a signer, and table styles. `signerName` and `underlined` return where the text ended, so
 * that a caller can place the next line below it.
 */
import { pdfText, text, type PdfDocument, type TextStyle } from '@/print/pdf/writer'
import { cleanSignerNip } from '@/print/signers/rules'

export const DOTS = '.'.repeat(50)

/**
 * A 0 stays `0`, as just null and undefined are replaced; blanks alone become a dash.
 */
export const orDash = (value?: string | number | null) => String(value ?? '').trim() || '-'

export const nipLine = (nip?: string | null) => `NIP. ${cleanSignerNip(nip) || '-'}`

/** Bold and underlined; returns the y of its last line. */
export function underlined(doc: PdfDocument, value: string, x: number, y: number, style: TextStyle) {
  const end = text(doc, value, x, y, { ...style, bold: true })
  // Measured after drawing, with the bold font set. Wrapped text is no wider than its column,
  // hence the cap.
  const width = Math.min(doc.getTextWidth(pdfText(value)), style.width ?? Infinity)
  const left = style.align === 'center' ? x - width / 2 : x
  doc
    .setDrawColor(0)
    .setLineWidth(0.25)
    .line(left, end + 0.8, left + width, end + 0.8)
  return end
}

/** Somebody's name under a signature, or dots to write it on. */
export const signerName = (doc: PdfDocument, name: string | null | undefined, x: number, y: number, style: TextStyle) =>
  name?.trim() && name !== '-' ? underlined(doc, name, x, y, style) : text(doc, DOTS, x, y, style)

export const blackGrid = { lineColor: 0, lineWidth: 0.3 }
export const greyHead = { ...blackGrid, fillColor: 230, textColor: 0, halign: 'center', fontSize: 8.5 } as const
