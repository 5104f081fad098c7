/*
 * Lays out one student's semester report on A4, in millimetres, from a card whose values are
 * already texts. The caller hands in the document, which may hold other pages before these. Both
 * identity headers come first, since the second one sets where an overlong grades table goes on.
 * The grades follow, then the remarks, then the signatures, each placed by the y at which the
 * block before it ended.
 */
import { table, text, type PdfCell, type PdfDocument, type PdfTable } from '@/print/pdf/writer'

import { blackLines, countLines, fitLine, LAST_LINE, lineHeight, nipLine, roomFor, signerName } from './drawing'
import type { Fact, SemesterCard, Signing } from './rules'

/**
 * A table breaks at the distance of bottom from the page's edge, so its lowest y is LAST_LINE - 4.
 */
const margin = { top: 15, right: 15, bottom: 297 - LAST_LINE + 4, left: 15 }
const headStyles = { fillColor: 235, textColor: 0, lineWidth: 0.2, halign: 'center' } satisfies PdfTable['headStyles']

/** Two pages from the current one on. Only a table too long for the smallest letters reaches into the second. */
export function renderRaporSemesterPages(doc: PdfDocument, card: SemesterCard) {
  doc.setFont('helvetica')
  // Page numbers count through the whole document. In a class file this student may begin
  // anywhere, so the second page is found from here and never as page 2.
  const firstPage = doc.getCurrentPageInfo().pageNumber
  const top = renderRaporIdentityHeader(doc, card, 15)
  text(doc, 'LAPORAN HASIL BELAJAR', 105, top + 3, { size: 11, bold: true, align: 'center' })
  // The second page names the student, too, wherever the table ends.
  doc.addPage()
  // Without the programme lines this header is shorter. The y below it serves twice: as the top
  // margin for a table that runs over, and as the start of the remarks when it does not.
  const below = renderRaporIdentityHeader(doc, { ...card, programme: [] }, 15)
  // Adding the second page made it the current one. Without the way back the grades would be drawn
  // there.
  doc.setPage(firstPage)
  const { endY, page } = drawGrades(doc, card, top + 6, below)
  // A table that fits leaves the first page current, so the second has to be chosen by hand. One
  // that ran over has already moved on, and the remarks start 4 below its end.
  if (page === firstPage) doc.setPage(firstPage + 1)
  drawSignatures(doc, card.signing, drawRemarks(doc, card, page === firstPage ? below : endY + 4) + 4)
}

/**
 * The three numbers are the x of the label, the x of the colon and the width in which the value
 * wraps. The result is the y for whatever comes next; isBold reaches the first fact only.
 */
function drawFacts(doc: PdfDocument, facts: Fact[], [label, colon, width]: number[], top: number, isBold = false) {
  return facts.reduce((y, [name, value], place) => {
    text(doc, name, label!, y, { size: 8.5 })
    text(doc, ':', colon!, y, { size: 8.5 })
    const end = text(doc, value, colon! + 2, y, { size: 8.5, bold: isBold && !place, width, step: 4 })
    // A wrapped address pushes the next fact down: it stands 4.2 below this label or 4 below the
    // end of this value, whichever is lower on the page.
    return Math.max(y + 4.2, end + 4)
  }, top)
}

/** Returns the y below it. */
export function renderRaporIdentityHeader(doc: PdfDocument, { student, programme, period }: SemesterCard, y: number) {
  // Values start at 60 and wrap after 66, so they end at 126, short of the right column at 130.
  const left = [15, 58, 66]
  const end = drawFacts(doc, student, left, y, true)
  const leftEnd = programme.length ? drawFacts(doc, programme, left, end + 3.5) : end
  // The two columns grow independently; the longer one decides where the page goes on.
  return Math.max(leftEnd, drawFacts(doc, period, [130, 163, 35], y, true)) + 4
}

/**
 * Used both to measure and to draw, so that the counted lines match the printed ones. With the
 * columns of 9 and 15 they add up to 180, the page less its side margins.
 */
const widths = { name: 52, competence: 104 }
const SIDE = 1.5

/** The largest letters and the widest padding in which the table fits the page. */
function gradesSize(doc: PdfDocument, { groups }: SemesterCard, room: number) {
  const subjects = groups.flatMap((group) => group.subjects)
  // One row for each subject and each group title, and one for the head.
  const rows = subjects.length + groups.length + 1
  // Goes down from 8.5 in halves and ends at 6.5 at the latest, whether or not the table fits by
  // then.
  for (let size = 8.5; ; size -= 0.5) {
    const count = (value: string, width: number) => countLines(doc, value, width - 2 * SIDE, size)
    // A row is as high as its longer cell. The start value adds one line for each group title and
    // two for the head, whose third cell has a line break.
    const lines = subjects.reduce(
      (sum, { name, competence }) => sum + Math.max(count(name, widths.name), count(competence, widths.competence)),
      groups.length + 2,
    )
    // The room that the letters leave is shared among the rows, half above and half below the
    // text. With 150 of room, 15 rows and 30 lines of 4, that is (150 - 120) / 15 / 2 = 1, which
    // is enough to keep the size.
    const padding = (room - lines * lineHeight(size)) / rows / 2
    // At 6.5 the padding can come out below 0.9, even negative. It is raised to 0.9 then, and the
    // table runs on to the second page.
    if (padding >= 0.9 || size <= 6.5) return { size, padding: Math.max(0.9, Math.min(1.8, padding)) }
  }
}

const unfilled = { textColor: [185, 28, 28], fontStyle: 'italic' } satisfies PdfTable['styles']

function drawGrades(doc: PdfDocument, card: SemesterCard, startY: number, topOfNext: number) {
  const { size, padding } = gradesSize(doc, card, 297 - margin.bottom - startY - 1)
  // Each group opens with a title across all four columns, and its subjects are numbered from 1
  // again.
  const body = card.groups.flatMap(({ title, subjects }): PdfCell[][] => [
    [{ content: title, colSpan: 4, styles: { fontStyle: 'bold', halign: 'left', fillColor: 247 } }],
    ...subjects.map(({ name, score, isGraded, competence, isFallback }, place) => [
      place + 1,
      name,
      { content: score, styles: isGraded ? { fontStyle: 'bold' as const } : unfilled },
      { content: competence, styles: isFallback ? unfilled : {} },
    ]),
  ])
  return table(doc, {
    startY,
    margin: { ...margin, top: topOfNext },
    head: [['No', 'Mata Pelajaran', 'Nilai\nAkhir', 'Capaian Kompetensi']],
    body,
    styles: { ...blackLines, fontSize: size, cellPadding: { vertical: padding, horizontal: SIDE } },
    headStyles,
    columnStyles: {
      0: { cellWidth: 9, halign: 'center' },
      1: { cellWidth: widths.name },
      2: { cellWidth: 15, halign: 'center' },
      3: { cellWidth: widths.competence },
    },
  })
}

function drawRemarks(doc: PdfDocument, card: SemesterCard, top: number) {
  let y = top
  // Draws one table at y and moves y to 4 below it. The options are spread last, so a block can
  // replace any default; a block that does not fit moves to the next page whole.
  const block = (options: Omit<PdfTable, 'startY'>) => {
    const styles = { ...blackLines, fontSize: 8.5, cellPadding: 1.6 }
    y = table(doc, { startY: y, margin, pageBreak: 'avoid', styles, headStyles, ...options }).endY + 4
  }
  const note = (title: string, content: string, minCellHeight = 12) =>
    block({ head: [[title]], body: [[content]], bodyStyles: { minCellHeight, valign: 'top' } })

  note('Kokurikuler', card.cocurricular)
  block({
    head: [['No', 'Ekstrakurikuler', 'Predikat', 'Keterangan']],
    body: card.clubs.length ? card.clubs.map((club, place) => [place + 1, ...club]) : [['-', '-', '-', '-']],
    columnStyles: {
      0: { cellWidth: 9, halign: 'center' },
      1: { cellWidth: 52 },
      2: { cellWidth: 26, halign: 'center' },
    },
  })
  // The note sits in the first absence row and spans three, so it counts on exactly three absence
  // facts. Another number of them needs another rowSpan.
  block({
    head: [[{ content: 'Ketidakhadiran', colSpan: 2 }, 'Catatan Wali Kelas']],
    body: card.absences.map((fact, place) =>
      place ? fact : [...fact, { content: card.note, rowSpan: 3, styles: { valign: 'top' } }],
    ),
    columnStyles: { 0: { cellWidth: 38 }, 1: { cellWidth: 23, halign: 'center' } },
  })
  if (card.decision) note('Keterangan Kenaikan Kelas', card.decision, 0)
  // Left empty for the parents to write in; the minimum height keeps the room.
  note('Tanggapan Orang Tua/Wali Murid', '', 16)
  return y
}

function drawSignatures(doc: PdfDocument, { place, date, homeroom, principal }: Signing, top: number) {
  // The lowest line, the principal's NIP, stands at y + 62. Asking for all of it at once keeps the
  // signatures together on one page.
  const y = roomFor(doc, top, 62)
  const [left, centred] = [{ size: 8.5 }, { size: 8.5, align: 'center' } as const]
  text(doc, 'Orang Tua/Wali Siswa,', 15, y + 4.5, left)
  signerName(doc, '', 15, y + 24)
  fitLine(doc, `${place}, ${date}`, 135, y, { width: 67 })
  text(doc, 'Wali Kelas,', 135, y + 4.5, left)
  signerName(doc, homeroom.nama, 135, y + 24, { underline: [0.8, 0.3] })
  text(doc, nipLine(homeroom.nip), 135, y + 28.5, left)
  text(doc, 'Mengetahui,\nKepala Sekolah,', 105, y + 33.5, { ...centred, step: 4.5 })
  signerName(doc, principal.nama, 105, y + 57.5, { align: 'center', underline: [0.8, 0.3] })
  text(doc, nipLine(principal.nip), 105, y + 62, centred)
}
