import type { jsPDF } from 'jspdf'
import type { CellDef, UserOptions } from 'jspdf-autotable'

import { inSession } from '@/core/work'

/** An open document: A4, in millimetres from the page's top left corner. Its own drawing functions are free to use. */
export type PdfDocument = jsPDF

/** Red, green and blue, or a grey; 0 is black. */
type PdfColor = number | [red: number, green: number, blue: number]

// Tables and texts are drawn in between waits, and only on documents that were opened here.
let drawTable: typeof import('jspdf-autotable').autoTable

export async function openPdf(
  orientation: 'portrait' | 'landscape' = 'portrait',
  { compress = true } = {},
): Promise<PdfDocument> {
  const [{ jsPDF: Pdf }, { autoTable }] = await Promise.all([import('jspdf'), import('jspdf-autotable')])
  drawTable = autoTable
  return new Pdf({ orientation, unit: 'mm', format: 'a4', compress, putOnlyUsedFonts: true })
}

export const pageSize = ({ internal: { pageSize } }: PdfDocument) => ({
  width: pageSize.getWidth(),
  height: pageSize.getHeight(),
})

/** A pause in a long document. Unlike a timer, it is not slowed down in a tab that the user has left. */
export async function letPageDraw() {
  const { port1, port2 } = new MessageChannel()
  const pause = new Promise((resolve) => {
    port1.onmessage = resolve
    port2.postMessage(undefined)
  })
  await inSession(pause)
  port1.close()
}

const unknown = /[^\n\x20-\x7E\xA0-\xAC\xAE-\xFF€‚ƒ„…†‡ˆ‰Š‹ŒŽ‘’“”•–—˜™š›œžŸ]/gu
const substitutes: Record<string, string> = {
  '≥': '>=',
  '≤': '<=',
  '≠': '<>',
  '→': '->',
  '√': 'V',
  '✓': 'V',
  '✔': 'V',
  '\u2010': '-',
  '\u2011': '-',
  '−': '-',
  '\t': ' ',
  ʻ: '‘',
  ʿ: '‘',
  ʼ: '’',
  ʾ: '’',
  đ: 'd',
  ı: 'i',
  ł: 'l',
}

export type PdfValue = string | number | null | undefined

/** What the document's fonts can show. They know Windows-1252 only and would print `Mu%ammad` for `Muḥammad`. */
export const pdfText = (value: PdfValue) =>
  String(value ?? '')
    .normalize('NFC')
    .replace(/\r\n?/g, '\n')
    .replace(unknown, (sign) => substitutes[sign] ?? sign.normalize('NFKD').replace(unknown, ''))

export type TextStyle = {
  /** In points. */
  size?: number
  bold?: boolean
  italic?: boolean
  color?: PdfColor
  /** Where the text stands to x. */
  align?: 'left' | 'center' | 'right'
  /** Longer texts go on in the next line. */
  width?: number
  /** From one line to the next. */
  step?: number
}

/** Writes in the document's current font family and returns the y of the last line. */
export function text(
  doc: PdfDocument,
  value: PdfValue,
  x: number,
  y: number,
  { size = 9.5, bold = false, italic, color = 0, align = 'left', width, step = size * 0.42 }: TextStyle = {},
) {
  doc.setFont(doc.getFont().fontName, `${bold ? 'bold' : ''}${italic ? 'italic' : ''}` || 'normal').setFontSize(size)
  if (typeof color === 'number') doc.setTextColor(color)
  else doc.setTextColor(...color)
  const clean = pdfText(value)
  const lines: string[] = width ? doc.splitTextToSize(clean, width) : clean.split('\n')
  lines.forEach((line, index) => doc.text(line, x, y + index * step, { align }))
  return y + (lines.length - 1) * step
}

export type PdfCell = string | number | null | undefined | CellDef
export type PdfTable = Omit<UserOptions, 'head' | 'body' | 'foot' | 'startY' | 'html' | 'columns'> & {
  startY: number
  head?: PdfCell[][]
  body: PdfCell[][]
}

/** Draws a table with the house's grid, over as many pages as it needs, and tells where it ended. */
export function table(doc: PdfDocument, { head, body, styles, headStyles, didParseCell, ...options }: PdfTable) {
  drawTable(doc, {
    theme: 'grid',
    margin: { top: 15, right: 15, bottom: 12, left: 15 },
    rowPageBreak: 'avoid',
    ...options,
    head: head as UserOptions['head'],
    body: body as UserOptions['body'],
    styles: { font: doc.getFont().fontName, textColor: 0, lineColor: [148, 163, 184], lineWidth: 0.15, ...styles },
    headStyles: { fillColor: [241, 245, 249], textColor: [15, 23, 42], lineWidth: 0.15, ...headStyles },
    didParseCell: (data) => {
      data.cell.text = data.cell.text.map(pdfText)
      didParseCell?.(data)
    },
  })
  // Read at once: it outlives the table, and the next one may never be drawn.
  const { finalY } = (doc as PdfDocument & { lastAutoTable: { finalY: number } }).lastAutoTable
  return { endY: finalY, page: doc.getCurrentPageInfo().pageNumber }
}

/** Keeps the date of a signature block clear of the table above it. */
export const tableGap = 3

/** Puts a picture into a box, its proportions kept. No document fails over a picture: one that can't be read is left out. */
export function image(
  doc: PdfDocument,
  data: string | null | undefined,
  { x, y, width, height }: { x: number; y: number; width: number; height: number },
  complaint = 'Failed to add image to PDF:',
) {
  if (!data) return false
  try {
    // The writer would fetch an address by itself, and hold up the page meanwhile.
    if (!data.startsWith('data:image/')) throw new TypeError('Not an image data URL')
    const picture = propertiesOf(doc, data)
    const scale = Math.min(width / picture.width, height / picture.height)
    const [w, h] = [picture.width * scale, picture.height * scale]
    // What it says it is does not count: signatures come as PNG under any name.
    doc.addImage(data, picture.fileType, x + (width - w) / 2, y + (height - h) / 2, w, h, picture.alias, 'FAST')
    return true
  } catch (error) {
    console.warn(complaint, error)
    return false
  }
}

type Picture = { alias: string; width: number; height: number; fileType: string }

const pictures = new WeakMap<PdfDocument, Map<string, Picture>>()

/** Logos stand on every page and are read once. */
function propertiesOf(doc: PdfDocument, data: string): Picture {
  const known = pictures.get(doc) ?? new Map<string, Picture>()
  pictures.set(doc, known)
  const picture = known.get(data) ?? { ...doc.getImageProperties(data), alias: `picture${known.size}` }
  known.set(data, picture)
  return picture
}

export type PdfSigner = {
  /** The middle of the column. */
  x: number
  /** Place and date, or "Mengetahui,". */
  above?: string
  role: string
  name: string
  /** With its prefix. */
  number?: string
  isPlain?: boolean
  signature?: string | null
  isStamped?: boolean
  complaint?: string
}

export type SignerForm = Record<'above' | 'name' | 'number' | 'size' | 'nameSize' | 'numberSize', number>

/** How far the lines of a signature block stand from the signers' roles, and how large they are. */
export const signerForms = {
  tall: { above: -4, name: 22, number: 26, size: 8.5, nameSize: 8.5, numberSize: 7.5 },
  short: { above: -3, name: 15, number: 19, size: 8, nameSize: 8.5, numberSize: 7 },
  parties: { above: -3, name: 18, number: 22, size: 8, nameSize: 8, numberSize: 7 },
} satisfies Record<string, SignerForm>

/** Draws a signature block whose roles stand at y. */
export function signers(doc: PdfDocument, y: number, form: SignerForm, columns: PdfSigner[]) {
  for (const { x, above, role, name, number, isPlain, signature, isStamped, complaint } of columns) {
    const style: TextStyle = { size: form.size, align: 'center', width: roomAround(doc, x, columns), step: 3.4 }
    if (above) text(doc, above, x, y + form.above, style)
    text(doc, role, x, y, style)
    if (isStamped) stamp(doc, x, y)
    image(doc, signature, { x: x - 15, y: y + 4, width: 30, height: 11 }, complaint)
    const end = text(doc, name, x, y + form.name, { ...nameStyle(doc, name, style, form.nameSize), bold: !isPlain })
    if (number) text(doc, number, x, end + form.number - form.name, { ...style, size: form.numberSize })
  }
}

/** A name that almost fits is set a little smaller: titles don't stand alone in the next line. */
function nameStyle(doc: PdfDocument, name: string, { width = 0, ...style }: TextStyle, size: number): TextStyle {
  const length = doc.setFont(doc.getFont().fontName, 'bold').setFontSize(size).getTextWidth(pdfText(name))
  const scale = width / length
  return { ...style, width: width + 0.1, size: scale < 1 && scale > 0.85 ? size * scale : size }
}

/** Long names with titles go on in a second line before they reach the next signer or the edge of the paper. */
function roomAround(doc: PdfDocument, x: number, columns: PdfSigner[]) {
  const gaps = columns.filter((other) => other.x !== x).map((other) => Math.abs(other.x - x) - 4)
  return Math.min(90, 2 * (x - 10), 2 * (pageSize(doc).width - 10 - x), ...gaps)
}

function stamp(doc: PdfDocument, x: number, y: number) {
  doc.setFillColor(240, 253, 244).setDrawColor(16, 185, 129).setLineWidth(0.2)
  doc.rect(x - 20, y + 2, 40, 9, 'FD')
  const green: TextStyle = { color: [5, 150, 105], align: 'center' }
  text(doc, 'TANDA TANGAN ELEKTRONIK', x, y + 5, { ...green, size: 6, bold: true })
  text(doc, 'DOKUMEN RESMI TERVERIFIKASI', x, y + 8, { ...green, size: 5 })
}
