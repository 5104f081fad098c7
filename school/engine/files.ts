import { writeXlsx } from 'hucre'

import type { Answer } from './action.ts'

type Cell = string | number | boolean | null

// An action only says what the file holds. It is written once the action's changes are safe.

/** Answers with a workbook: its sheets by name, each as rows. */
export const workbook = (name: string, sheets: Record<string, Cell[][]>): Answer => ({
  file: {
    name,
    type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    bytes: () =>
      writeXlsx({
        sheets: Object.entries(sheets).map(([title, rows]) => ({ name: title, rows, columns: columnsOf(rows) })),
      }),
  },
})

/** As wide as what stands in them, within reason. */
const columnsOf = (rows: Cell[][]) =>
  (rows[0] ?? []).map((_, column) => ({
    width: rows.reduce((most, row) => Math.min(50, Math.max(most, String(row[column] ?? '').length + 2)), 8),
  }))

type Paper = {
  title: string
  lines?: string[]
  /** Its first row is the head. */
  table?: Cell[][]
  /** What stands above the title, and below all else. */
  letterhead?: string[]
  signature?: string[]
}

/** Answers with a plain A4 document: a title, paragraphs, and a table over as many pages as it needs. */
export const pdf = (name: string, paper: Paper): Answer => ({
  file: { name, type: 'application/pdf', bytes: () => draw(paper) },
})

async function draw({ title, lines = [], table: [head, ...body] = [], letterhead = [], signature = [] }: Paper) {
  const [{ jsPDF }, { autoTable }] = await Promise.all([import('jspdf'), import('jspdf-autotable')])
  const document = new jsPDF()
  autoTable(document, {
    theme: 'plain',
    head: [...letterhead, title].map((line) => [line]),
    headStyles: { fontSize: 14, halign: 'center' },
    showHead: 'firstPage',
    body: lines.map((line) => [line]),
  })
  if (head) autoTable(document, { theme: 'grid', head: [head], body, headStyles: { fillColor: 60 } })
  if (signature.length)
    autoTable(document, {
      theme: 'plain',
      body: signature.map((line) => [line]),
      margin: { left: 120 },
      pageBreak: 'avoid',
    })
  return new Uint8Array(document.output('arraybuffer'))
}
