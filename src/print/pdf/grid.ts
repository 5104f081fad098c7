import { pdfText, text, type PdfDocument } from './writer'

export type GridColumn = {
  /** May hold line breaks. */
  title: string
  width: number
  align?: 'left' | 'center'
  fill?: [red: number, green: number, blue: number]
}

type Grid = {
  columns: GridColumn[]
  rows: string[][]
  /** Rows share the room down to here, within their least and greatest height. */
  until: number
  /** The room that the signatures below need. Where the last page has none, some rows go over with them. */
  below?: number
  heights?: [least: number, greatest: number]
  headHeight?: number
  size?: number
}

const left = 15
const padding = 1.2
const CARRIED = 3

/** Draws a sheet of many small cells in a third of the time that a table layout takes, and returns the y below it. */
export function drawGrid(
  doc: PdfDocument,
  y: number,
  { columns, rows, until, below = 0, heights: [least, greatest] = [4.4, 6], headHeight = 7, size = 7.5 }: Grid,
): number {
  const height = Math.min(greatest, Math.max(least, (until - y - headHeight) / rows.length))
  const bottom = doc.internal.pageSize.getHeight() - 12
  const width = columns.reduce((sum, column) => sum + column.width, 0)

  let next = 0
  while (true) {
    const fitting = Math.max(1, Math.floor((bottom - y - headHeight) / height + 0.001))
    const rest = rows.length - next
    const isCramped = rest <= fitting && y + headHeight + rest * height + below > bottom + 12
    const shown = rows.slice(next, next + (isCramped && rest > CARRIED ? rest - CARRIED : fitting))
    const end = y + headHeight + shown.length * height
    drawLines(doc, y, end, width, { columns, headHeight, height })
    drawHead(doc, y, columns, headHeight, size)
    drawRows(doc, y + headHeight, columns, shown, height, size)
    next += shown.length
    if (next >= rows.length) return end
    doc.addPage()
    y = 15
  }
}

function drawLines(
  doc: PdfDocument,
  y: number,
  end: number,
  width: number,
  { columns, headHeight, height }: { columns: GridColumn[]; headHeight: number; height: number },
) {
  doc.setFillColor(241, 245, 249).rect(left, y, width, headHeight, 'F')
  doc.setDrawColor(100, 116, 139).setLineWidth(0.15)
  let x = left
  for (const column of columns) {
    if (column.fill) doc.setFillColor(...column.fill).rect(x, y, column.width, end - y, 'F')
    doc.line(x, y, x, end)
    x += column.width
  }
  doc.line(x, y, x, end).line(left, y, x, y)
  for (let row = y + headHeight; row < end + 0.01; row += height) doc.line(left, row, x, row)
}

function drawHead(doc: PdfDocument, y: number, columns: GridColumn[], headHeight: number, size: number) {
  let x = left
  for (const { title, width } of columns) {
    const step = size * 0.38
    const first = y + headHeight / 2 + size * 0.125 - ((title.split('\n').length - 1) * step) / 2
    text(doc, title, x + width / 2, first, { size: size * 0.9, bold: true, align: 'center', step })
    x += width
  }
}

function drawRows(doc: PdfDocument, y: number, columns: GridColumn[], rows: string[][], height: number, size: number) {
  doc.setFont(doc.getFont().fontName, 'normal').setFontSize(size).setTextColor(0)
  const baseline = height / 2 + size * 0.125
  rows.forEach((row, index) => {
    let x = left
    columns.forEach(({ width, align = 'center' }, place) => {
      const cell = row[place]
      if (cell) {
        const isLeft = align === 'left'
        writeCell(doc, cell, isLeft ? x + padding : x + width / 2, y + index * height + baseline, width, align, size)
      }
      x += width
    })
  })
}

/** A name that is too long for its column is set smaller, on two lines if need be, so that no letter of it is lost. */
function writeCell(
  doc: PdfDocument,
  value: string,
  x: number,
  y: number,
  width: number,
  align: 'left' | 'center',
  size: number,
) {
  const clean = pdfText(value)
  const room = width - 2 * padding
  // Measuring takes as long as drawing, and only long texts need it.
  const length = clean.length * size * 0.26 > room && clean.length > 4 ? doc.getTextWidth(clean) : 0
  if (length <= room) return void doc.text(clean, x, y, { align })

  const isBroken = length > room * 1.25 && clean.includes(' ')
  const half = clean.indexOf(' ', clean.length / 2 - 4)
  const cut = half < 0 ? clean.lastIndexOf(' ') : half
  const lines = isBroken ? [clean.slice(0, cut), clean.slice(cut + 1)] : [clean]
  const longest = Math.max(...lines.map((line) => doc.getTextWidth(line)))
  const smaller = size * Math.min(isBroken ? 0.7 : 1, room / longest)
  doc.setFontSize(smaller)
  const step = smaller * 0.36
  const first = y - (size - smaller) * 0.125 - ((lines.length - 1) * step) / 2
  lines.forEach((line, index) => doc.text(line, x, first + index * step, { align }))
  doc.setFontSize(size)
}
