import { academicQueries } from '@/academic/queries'
import { formatCoopDocDate } from '@/cooperative/rules'
import { cache } from '@/core/cache'
import { resolveMediaUrl } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { fetchImageAsDataUrl } from '@/print/capture/images'
import { signingCity } from '@/print/pdf/headings'
import { openPdf, table, type PdfDocument, type PdfTable } from '@/print/pdf/writer'

import { drawCoopPdfHeader } from './drawCoopPdfHeader'
import { getSignedPaperSettings } from './signers'

export type Rgb = [red: number, green: number, blue: number]

export const inks = {
  text: [15, 23, 42],
  label: [71, 85, 105],
  faint: [148, 163, 184],
  accent: [79, 70, 229],
  deep: [30, 27, 75],
  green: [16, 185, 129],
} satisfies Record<string, Rgb>

/** An A4 document under the cooperative's letterhead. `y` is where it goes on. */
export async function openCoopReport(orientation: 'portrait' | 'landscape', fallbackLogo?: string | null) {
  const [doc, settings, school] = await Promise.all([
    openPdf(orientation),
    getSignedPaperSettings(),
    cache.fetchQuery(academicQueries.sekolah()).catch(() => undefined), // only the town is needed
  ])
  const address = settings.cooperative_logo_url || fallbackLogo
  const logo = address ? await fetchImageAsDataUrl(resolveMediaUrl(address)) : null
  const y = drawCoopPdfHeader(doc, settings, logo, 15, orientation === 'landscape' ? 282 : 195)
  return { doc, y, settings, placeAndDate: `${signingCity(school)}, ${formatCoopDocDate(getTenantToday())}` }
}

type ReportColumn = [head: string, align: 'left' | 'center' | 'right', width?: number, more?: PdfTable['styles']]

type Report = Pick<PdfTable, 'startY' | 'body' | 'showHead'> & {
  columns: ReportColumn[]
  size?: number
  headFill?: Rgb
  /** How the last row stands out, where it holds the totals. */
  totals?: PdfTable['styles']
}

/** What signatures take, with the room around them. */
const SIGNED = 57
const CARRIED = 3

/** A table above the signatures. Where they need another page, its last rows go over with them. */
export function signedTable(doc: PdfDocument, { body, totals, ...report }: Report) {
  const kept = Math.max(0, body.length - CARRIED)
  const first = kept - (kept % 2) // the stripes go on
  const rest = body.slice(first)
  if (!first) return reportTable(doc, { ...report, body, totals })
  const end = reportTable(doc, { ...report, body: body.slice(0, first) })
  const isFull = end + rest.length * 8 + SIGNED > doc.internal.pageSize.getHeight()
  if (isFull) doc.addPage()
  return reportTable(doc, { ...report, body: rest, totals, startY: isFull ? 15 : end, showHead: isFull })
}

/** A striped table with a coloured head. Returns where it ends. */
export const reportTable = (doc: PdfDocument, { columns, size = 8, headFill = inks.accent, totals, ...rows }: Report) =>
  table(doc, {
    ...rows,
    theme: 'striped',
    head: [columns.map(([head]) => head)],
    styles: { fontSize: size, textColor: [51, 65, 85], lineWidth: 0 },
    headStyles: { fillColor: headFill, textColor: 255, fontStyle: 'bold', halign: 'center', lineWidth: 0 },
    columnStyles: Object.fromEntries(
      columns.map(([, halign, cellWidth = 'auto' as const, more], place) => [place, { halign, cellWidth, ...more }]),
    ),
    didParseCell: ({ section, row, cell }) => {
      if (section === 'body' && row.index === rows.body.length - 1) Object.assign(cell.styles, totals)
    },
  }).endY

export const infoBox = (doc: PdfDocument, y: number, height: number) =>
  doc.setFillColor(248, 250, 252).setDrawColor(226, 232, 240).setLineWidth(0.3).rect(15, y, 180, height, 'FD')
