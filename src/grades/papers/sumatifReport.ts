/*
 * Builds the summative report as a PDF, for one student or for a class, with a page for each
 * student that runs over into another when needed. The detail and the school's facts become a card
 * through sumatifCardOf, and renderRaporSumatifPage draws it from top to bottom: identity, grades,
 * absences, note, signatures. Each part starts at the y where the one before it ended, so their
 * order cannot be changed freely.
 */
import { Failure, orNull } from '@/core/request'
import { raporApi } from '@/grades/api'
import { openPdf, table, text, type PdfCell, type PdfDocument } from '@/print/pdf/writer'
import { cleanSignerNip } from '@/print/signers/rules'

import { printClass } from './classRun'
import { blackLines, countLines, finish, fitLine, margins, roomFor, signerName, withColons } from './drawing'
import { pdfName, sumatifCardOf, type ClassJob, type Signing, type StudentJob, type SumatifCard } from './rules'
import { periodIds, readSchool } from './school'

export async function buildRaporSumatifPdf(job: StudentJob) {
  const [detail, school, doc] = await Promise.all([
    raporApi.getRaporDetail({ siswa_id: job.siswaId, ...periodIds(job) }).catch(orNull),
    readSchool(job),
    openPdf(),
  ])
  // A failed read arrives here as null and becomes a message for the user. The class builder does
  // not catch it: there the error goes on to printClass.
  if (!detail) throw new Failure('Data rapor sumatif tidak ditemukan.')
  const card = sumatifCardOf(detail, school, job)
  renderRaporSumatifPage(doc, card)
  return finish(doc, pdfName('Rapor_Sumatif', card.nama || 'Siswa', card.semester || 'Semester'))
}

export const buildRaporSumatifClassPdf = (job: ClassJob) =>
  printClass(job, {
    filename: pdfName('Rapor_Sumatif_Sekelas', job.kelasNama || 'Sekelas', job.semesterNama || 'Semester'),
    complaint: 'Gagal memuat rapor sumatif untuk',
    failed: 'Gagal memproses pembuatan PDF batch rapor sumatif.',
    prepare: async (doc) => {
      // The school is the same for the whole class, so it is read before the first student.
      const school = await readSchool(job)
      return async ({ id }) => {
        const detail = await raporApi.getRaporDetail({ siswa_id: id, ...periodIds(job) })
        renderRaporSumatifPage(doc, sumatifCardOf(detail, school, job))
      }
    },
  })

export function renderRaporSumatifPage(doc: PdfDocument, card: SumatifCard) {
  doc.setFont('helvetica')
  // The colons take columns of their own, which makes six out of the card's four cells. The widths
  // add up to 182, the length of the rule from 14 to 196 below.
  const identity = table(doc, {
    startY: 12,
    theme: 'plain',
    margin: margins,
    body: withColons(card.identity),
    styles: { fontSize: 8.5, lineWidth: 0, cellPadding: { vertical: 1, horizontal: 0 } },
    columnStyles: {
      0: { cellWidth: 26 },
      1: { cellWidth: 4 },
      2: { cellWidth: 70, fontStyle: 'bold' },
      3: { cellWidth: 26 },
      4: { cellWidth: 4 },
      5: { cellWidth: 52, fontStyle: 'bold' },
    },
  })
  const rule = identity.endY + 3
  doc.setDrawColor(0).setLineWidth(0.5).line(14, rule, 196, rule)
  text(doc, 'LAPORAN HASIL PENILAIAN SUMATIF SISWA', 105, rule + 6, { size: 11, bold: true, align: 'center' })

  const { endY } = drawGrades(doc, card, rule + 10)
  // Below 215 the absences move to a new page and start at 16. The same limit stands in startY and
  // has to change with this one.
  if (endY > 215) doc.addPage()
  const absences = table(doc, {
    startY: endY > 215 ? 16 : endY + 4,
    margin: margins,
    tableWidth: 80,
    body: card.absences.map(([label, days]) => [label, ':', days]),
    styles: { ...blackLines, fontSize: 8, cellPadding: { vertical: 2, horizontal: 3 } },
    columnStyles: {
      0: { cellWidth: 36 },
      1: { cellWidth: 8, halign: 'center', cellPadding: { vertical: 2, horizontal: 0 } },
      2: { cellWidth: 36, halign: 'center' },
    },
  })
  drawSignatures(doc, card.signing, drawNote(doc, card.note, absences.endY + 4) + 8)
}

function drawGrades(doc: PdfDocument, { groups }: SumatifCard, startY: number) {
  // Given to the title cells because the body's own padding is narrower.
  const heading = { vertical: 2, horizontal: 3 }
  const body = groups.flatMap(({ title, subjects }): PdfCell[][] => [
    [
      {
        content: title,
        colSpan: 4,
        styles: { fontStyle: 'bold', halign: 'left', fillColor: [235, 237, 240], cellPadding: heading },
      },
    ],
    ...subjects.map(({ name, mean }, place) => [place + 1, name, mean, '']),
  ])
  // Runs parallel to body, with undefined in the place of each group title, so that a row's index
  // finds its scores. Groups of two and one subjects give undefined, s, s, undefined, s for rows 0
  // to 4. A row added to body needs its entry here.
  const slotsByRow = groups.flatMap(({ subjects }) => [undefined, ...subjects.map(({ slots }) => slots)])
  return table(doc, {
    startY,
    margin: margins,
    head: [['No', 'Mata Pelajaran', 'Rerata Nilai', 'Rincian Nilai Sumatif']],
    body,
    styles: blackLines,
    headStyles: {
      fillColor: [169, 209, 142],
      textColor: 0,
      lineWidth: 0.2,
      halign: 'center',
      minCellHeight: 8,
      cellPadding: 1.2,
    },
    bodyStyles: { fontSize: 7.6, cellPadding: 2 },
    columnStyles: {
      0: { cellWidth: 8, halign: 'center' },
      1: { cellWidth: 78 },
      2: { cellWidth: 18, halign: 'center', fontStyle: 'bold' },
      3: { cellWidth: 78 },
    },
    // The last column is left empty in body and written over once its cell has been drawn, when
    // its position and height are known. Head rows have indexes of their own, hence the test of
    // the section.
    didDrawCell: ({ section, row, column, cell }) => {
      const slots = section === 'body' && column.index === 3 && slotsByRow[row.index]
      if (slots) drawSlots(doc, slots, cell)
    },
  })
}

function drawSlots(doc: PdfDocument, all: string[], cell: Record<'x' | 'y' | 'width' | 'height', number>) {
  // The fourth place shows only when it is filled, with a shorter label and smaller letters to
  // make room. The scores are texts, so a '0' counts as filled and only '' does not.
  const [slots, prefix, size] = all[3] ? [all, 'N:', 7] : [all.slice(0, 3), 'Nilai  :  ', 7.6]
  // A cell of 78 gives 26 to each of three scores or 19.5 to each of four.
  const part = cell.width / slots.length
  // Text is placed by its baseline, so a little is added to the middle of the cell.
  const y = cell.y + cell.height / 2 + 1.1
  slots.forEach((score, place) => {
    const x = cell.x + place * part
    // An empty score still prints its label, which keeps the places apart.
    text(doc, prefix + score, x + 1.5, y, { size })
    if (place < slots.length - 1) text(doc, ',', x + part - 2, y, { size })
  })
}

/** The box grows with the note. Returns the y below it. */
function drawNote(doc: PdfDocument, note: string, top: number) {
  const step = 3.6
  // One line needs 12 and each further one 3.6, so three lines make 19.2. Width and size must
  // equal those of the text drawn below, or the count is wrong.
  const height = 12 + (countLines(doc, note, 176, 8) - 1) * step
  // The box begins 2 below its title, hence the 2 on top of its height.
  const y = roomFor(doc, top, height + 2)
  text(doc, 'Catatan Wali kelas', 14, y, { size: 8.5, bold: true })
  doc
    .setDrawColor(0)
    .setLineWidth(0.2)
    .rect(14, y + 2, 182, height)
  text(doc, note, 17, y + 9, { size: 8, width: 176, step })
  return y + 2 + height
}

/**
 * Tests the number after cleaning, so one of which nothing is left also prints the dash.
 */
const nipLine = (nip: string) => (cleanSignerNip(nip) ? `NIP ${cleanSignerNip(nip)}` : 'NIP. -')

function drawSignatures(doc: PdfDocument, { place, date, homeroom, principal }: Signing, top: number) {
  // The principal's NIP stands lowest, at y + 58.5; the whole block asks for that much room so as
  // not to be split.
  const y = roomFor(doc, top, 58.5)
  fitLine(doc, `${place}, ${date}`, 140, y, { width: 62 })
  text(doc, 'Wali Kelas,', 140, y + 4.5, { size: 8.5 })
  signerName(doc, homeroom.nama, 140, y + 22, { underline: [0.8, 0.3] })
  text(doc, nipLine(homeroom.nip), 140, y + 26.5, { size: 8 })
  text(doc, 'Orang Tua/Wali Siswa,', 14, y + 4.5, { size: 8.5 })
  signerName(doc, '', 14, y + 22)
  // Starts below the NIP of the homeroom teacher at y + 26.5, so the centred block runs into
  // neither column above it.
  text(doc, 'Mengetahui;\nKepala Sekolah,', 105, y + 32, { size: 8.5, align: 'center', step: 4.5 })
  signerName(doc, principal.nama, 105, y + 54, { align: 'center', underline: [0.8, 0.3] })
  text(doc, nipLine(principal.nip), 105, y + 58.5, { size: 8, align: 'center' })
}
