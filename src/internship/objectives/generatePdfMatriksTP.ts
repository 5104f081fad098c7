/*
 * Draws a matrix of partners and their learning objectives as a PDF and returns it as a blob. One
 * y position runs down the page: the letterhead, the summary table and the matrix in turn say
 * where they ended, and the next part starts from there. The signatures follow on the same page if
 * they fit, otherwise on a new one. Headings and page numbers come last, because the total is not
 * known earlier. All helpers draw on the same `doc`, whose font, colour and line settings stay as
 * the last call left them.
 */
import { getTenantToday } from '@/core/time'
import { sizedLines } from '@/internship/papers/letterhead'
import { letterheadLine, type LetterheadInfo } from '@/print/letterhead/rules'
import { image, openPdf, pageSize, pdfText, table, text, type PdfCell, type PdfDocument } from '@/print/pdf/writer'

import { MATRIX_TEXTS, matrixPeriod, matrixSummary, objectiveText, partnerLine, type MatrixRow } from './rules'

/**
 * An empty `nama` is drawn as a row of dots to write on, an empty `nip` as a dash.
 */
type Signer = { nama: string; nip: string }

type MatrixInput = Record<'kaprog' | 'wakasekHubin' | 'kepsek', Signer> & {
  orientation: 'portrait' | 'landscape'
  jurusanNama: string
  tahunPelajaran: string
  mitraList: MatrixRow[]
  sekolah: Omit<LetterheadInfo, 'logo_url' | 'logo_daerah_url'> & { kota: string }
  logoDaerahBase64?: string | null
  logoSekolahBase64?: string | null
}

/**
 * Kept on the left and right by the letterhead, the matrix, the signatures and the running heads,
 * so that their edges line up.
 */
const MARGIN = 15
/** Millimetres from line to line, for each point of a font's size. */
const LEADING = 0.37
const centred = { align: 'center' } as const

/**
 * `partner` is the width of the partner column. `signatures` is the height that must be free
 * beneath the matrix: on a landscape page 210 high, the block stays if the matrix's `end` is at
 * most 210 - 15 - 62 = 133.
 */
const measures = {
  portrait: { title: 11, gap: 5, subtitle: 9, body: 8, padding: 2, partner: 65, signatures: 68 },
  landscape: { title: 10, gap: 3, subtitle: 8, body: 7.5, padding: 1.5, partner: 85, signatures: 62 },
}

/**
 * Writes to `doc` directly, so it has to pass the value through `pdfText` itself. The italic font
 * and grey colour remain set afterwards.
 */
function italic(doc: PdfDocument, value: string, x: number, y: number, size: number, align: 'center' | 'right') {
  doc.setFont('helvetica', 'italic').setFontSize(size).setTextColor(60).text(pdfText(value), x, y, { align })
}

/** Returns the y below its rule. */
function drawLetterhead(doc: PdfDocument, { sekolah, logoDaerahBase64, logoSekolahBase64 }: MatrixInput) {
  const { width } = pageSize(doc)
  image(doc, logoDaerahBase64, { x: MARGIN, y: 10, width: 18, height: 18 })
  image(doc, logoSekolahBase64, { x: width - MARGIN - 18, y: 10, width: 18, height: 18 })
  // An empty list counts as none stored, since its length is 0, and the separate name fields are
  // used in its place.
  const stored = sekolah.print_header_lines?.length
    ? sekolah.print_header_lines
    : [
        sekolah.nama_dinas_atas,
        sekolah.nama_dinas_bawah,
        sekolah.nama_cabang_dinas,
        sekolah.name || 'SEKOLAH MENENGAH KEJURUAN',
      ]
  // The 40 taken off leaves room for both logos, 18 each, and 2 beside each of them. A page 210
  // wide leaves 140 for the text.
  const between = { ...centred, width: width - 2 * MARGIN - 40 }
  let y = 13
  for (const line of sizedLines(stored, letterheadLine, { scale: 0.85, usual: 9, last: 11.5, longest: 32 })) {
    y = text(doc, line.text, width / 2, y, { ...between, ...line, color: [15, 23, 42] }) + (line.size > 11 ? 4.5 : 3.8)
  }
  const { address, phone, website, email } = sekolah
  if (address)
    y = text(doc, `${address}${phone && ` | Telp: ${phone}`}`, width / 2, y, { ...between, size: 8, color: 80 }) + 3.2
  const online = [website && `Website: ${website}`, email && `Email: ${email}`].filter(Boolean).join(' | ')
  if (online) y = text(doc.setFont('courier'), online, width / 2, y, { ...between, size: 7.5, color: 80 }) + 3.2
  // The logos reach down to 10 + 18 = 28, so the rule may not lie higher than 30, however few
  // lines stand between them.
  y = Math.max(y + 1, 30)
  doc
    .setFont('helvetica')
    .setDrawColor(0)
    .setLineWidth(0.8)
    .line(MARGIN, y, width - MARGIN, y)
  doc.setLineWidth(0.3).line(MARGIN, y + 0.8, width - MARGIN, y + 0.8)
  return y + 0.8
}

function drawSummary(doc: PdfDocument, startY: number, { orientation, jurusanNama, mitraList }: MatrixInput) {
  const facts = matrixSummary(jurusanNama, mitraList).map(([label, content]): PdfCell[] => [
    label,
    { content, styles: { fontStyle: 'bold' } },
  ])
  // Landscape folds the facts into two rows, fact 0 beside fact 2 and 1 beside 3. This needs the
  // four entries of `matrixSummary`, in their order.
  const isWide = orientation === 'landscape'
  return table(doc, {
    startY,
    body: isWide ? [0, 1].map((line) => [...facts[line]!, ...facts[line + 2]!]) : facts,
    styles: { fontSize: measures[orientation].body, cellPadding: 1.2, lineWidth: 0, fillColor: [248, 250, 252] },
    columnStyles: isWide
      ? { 0: { cellWidth: 30 }, 2: { cellWidth: 26 }, 3: { cellWidth: 40 } }
      : { 0: { cellWidth: 38 } },
    tableLineWidth: 0.2,
    tableLineColor: [203, 213, 225],
  }).endY
}

/** A table's cell has one font. The partner's has three, so it is left empty, as tall as they need, and written into. */
function drawMatrix(doc: PdfDocument, startY: number, { orientation, mitraList }: MatrixInput) {
  const { body: size, padding, partner: cellWidth } = measures[orientation]
  // Split before the table is drawn, because the row heights depend on the number of lines. The
  // same lines and styles are used again when the cells are written.
  const partnerLines = mitraList.map((row) =>
    [
      { value: row.nama_mitra, size, bold: true, color: 0 },
      { value: row.alamat, size: size - 1, bold: false, color: 80 },
      { value: partnerLine(row), size: size - 1.5, bold: false, color: 115 },
    ].flatMap(({ value, ...style }) => {
      // `splitTextToSize` measures with the current font, so the font must be the one in which the
      // line is drawn later, or lines would break at the wrong width.
      doc.setFont('helvetica', style.bold ? 'bold' : 'normal').setFontSize(style.size)
      const lines: string[] = value ? doc.splitTextToSize(pdfText(value), cellWidth - 2 * padding) : []
      return lines.map((line) => ({ line, style }))
    }),
  )
  const body = mitraList.map((row, place): PdfCell[] => {
    // With one line each for name, address and facts in portrait: (8 + 7 + 6.5) × 0.37 + 2 × 2 +
    // 0.5 = 12.455.
    const minCellHeight = partnerLines[place]!.reduce((sum, { style }) => sum + style.size * LEADING, 2 * padding + 0.5)
    return [place + 1, { content: '', styles: { minCellHeight } }, objectiveText(row)]
  })
  // The top margin of 29 keeps continued rows below the running head, which is added later at 17
  // with a rule at 18.5. The bottom margin keeps them off the footer.
  return table(doc, {
    startY,
    margin: { left: MARGIN, right: MARGIN, top: 29, bottom: 27 },
    head: [MATRIX_TEXTS.head],
    body: body.length ? body : [MATRIX_TEXTS.empty],
    styles: { fontSize: size, cellPadding: padding, lineColor: 0, lineWidth: 0.2, valign: 'top' },
    headStyles: { lineWidth: 0.3, halign: 'center' },
    columnStyles: { 0: { cellWidth: 8, halign: 'center' }, 1: { cellWidth } },
    didDrawCell: ({ section, column, row, cell }) => {
      if (section !== 'body' || column.index !== 1) return
      // The y of a text is its baseline, so the loop adds a line's own height before drawing it.
      // The order of the two matters.
      let y = cell.y + padding - 0.4
      // For an empty matrix the placeholder row has no entry here, and its own text from
      // `MATRIX_TEXTS.empty` is left as it is.
      for (const { line, style } of partnerLines[row.index] ?? []) {
        y += style.size * LEADING
        text(doc, line, cell.x + padding, y, style)
      }
    },
  }).endY
}

function drawSignatures(doc: PdfDocument, top: number, input: MatrixInput, date: string) {
  const { width } = pageSize(doc)
  const half = width / 2 - MARGIN
  // The centres of the left and right half: 60 and 150 on a page 210 wide.
  const [left, right] = [MARGIN + half / 2, width - MARGIN - half / 2]
  const style = { ...centred, size: 8.5, width: half - 4 }
  function sign(x: number, y: number, above: string, role: string, { nama, nip }: Signer) {
    text(doc, above, x, y, style)
    text(doc, role, x, y + 3.8, { ...style, bold: true })
    const name = nama || '.'.repeat(39)
    const end = text(doc, name, x, y + 20, { ...style, bold: true })
    // Must follow the drawing of the name, as the width is measured in the current font. The cap
    // keeps the line under a long, wrapped name within its column.
    const reach = Math.min(doc.getTextWidth(pdfText(name)), style.width) / 2
    doc
      .setDrawColor(0)
      .setLineWidth(0.25)
      .line(x - reach, end + 0.8, x + reach, end + 0.8)
    text(doc, `NIP. ${nip || '-'}`, x, end + 4, { ...style, size: 7.5, color: 80 })
  }
  const y = text(doc, MATRIX_TEXTS.compliance, MARGIN, top, { size: 7.5, color: 80, width: 2 * half, step: 3 }) + 6
  text(doc, `${input.sekolah.kota}, ${date}`, right, y, style)
  sign(left, y + 4, 'Diverifikasi oleh,', 'Wakil Kepala Sekolah Bidang Hubinmas', input.wakasekHubin)
  sign(right, y + 4, 'Dibuat oleh,', `Ketua Program Keahlian ${input.jurusanNama}`, input.kaprog)
  // The pair above ends with its NIP at y + 4 + 20 + 4 = y + 28 when names take one line, so the
  // third signature starts 5 below it.
  sign(width / 2, y + 33, 'Mengetahui / Mengesahkan,', 'Kepala Sekolah', input.kepsek)
}

/** The matrix as drawn text, which stays sharp and small. */
export async function generatePdfMatriksTP(input: MatrixInput) {
  const { orientation, jurusanNama, tahunPelajaran } = input
  const doc = await openPdf(orientation)
  const { width, height } = pageSize(doc)
  const { title, gap, subtitle, signatures } = measures[orientation]
  // The calendar year serves only where the school year gives none.
  const period = matrixPeriod(tahunPelajaran, Number(getTenantToday().slice(0, 4)))
  const top = drawLetterhead(doc, input) + gap + 2
  text(doc, MATRIX_TEXTS.title, width / 2, top, { ...centred, size: title, bold: true })
  italic(doc, period.subtitle, width / 2, top + 4.5, subtitle, 'center')
  // The inner call runs first: the summary is drawn, and the matrix starts 3 below its end.
  const end = drawMatrix(doc, drawSummary(doc, top + 7, input) + 3, input) + 4
  const isFull = end + signatures > height - MARGIN
  if (isFull) doc.addPage()
  // On a new page the block starts at 31, below the running head that the loop adds.
  drawSignatures(doc, isFull ? 31 : end + 1, input, period.date)

  // Counted after the last `addPage`, so that "page / pages" is right on the pages drawn earlier,
  // to which `setPage` returns.
  const pages = doc.getNumberOfPages()
  for (let page = 1; page <= pages; page++) {
    doc.setPage(page)
    const foot = { size: 7, color: 140 }
    text(doc, `Matriks Capaian & Tujuan Pembelajaran PKL — ${jurusanNama} (${period.year})`, width / 2, height - 6, {
      ...foot,
      ...centred,
    })
    text(doc, `${page} / ${pages}`, width - MARGIN, height - 6, { ...foot, align: 'right' })
    // The first page has the letterhead where the others get their running head.
    if (page === 1) continue
    text(doc, `Matriks Rumusan TP PKL — ${jurusanNama} (${tahunPelajaran || '-'})`, MARGIN, 17, { size: 8, bold: true })
    italic(doc, `Lanjutan (Halaman ${page} dari ${pages})`, width - MARGIN, 17, 8, 'right')
    doc
      .setDrawColor(0)
      .setLineWidth(0.3)
      .line(MARGIN, 18.5, width - MARGIN, 18.5)
  }
  return doc.output('blob')
}
