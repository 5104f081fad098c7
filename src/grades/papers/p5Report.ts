/*
 * Prints the P5 report for one student or for a whole class in one document. Reading and drawing
 * are kept apart: the ratings, the report detail, the school and the projects become a card
 * through `p5CardOf`, and the drawing functions take that card without asking the server for more.
 * On a page each block starts from where the one above it ended: identity, then the table of
 * dimensions, then the signatures. A class run shares one reading of the school and the projects,
 * and reads only the student's own records for each name.
 */
import { raporApi } from '@/grades/api'
import { openPdf, table, text, type PdfCell, type PdfDocument } from '@/print/pdf/writer'

import { printClass } from './classRun'
import { blackLines, finish, fitLine, margins, nipLine, roomFor, signerName, withColons } from './drawing'
import {
  lettered,
  p5CardOf,
  pdfName,
  type ClassJob,
  type JobPeriod,
  type P5Card,
  type Signing,
  type StudentJob,
} from './rules'
import { periodIds, readSchool } from './school'

/**
 * Either request failing rejects the pair, so no card is made from half of a student's records.
 */
async function readStudent(siswa_id: string, period: JobPeriod) {
  const [ratings, detail] = await Promise.all([
    raporApi.getP5Nilai({ siswa_id }),
    raporApi.getRaporDetail({ siswa_id, ...periodIds(period) }),
  ])
  return { ratings, detail }
}

/** The projects must be read: they tell which ratings are this semester's. */
const readShared = (period: JobPeriod) => Promise.all([readSchool(period), raporApi.getP5Projek(periodIds(period))])

export async function readP5Card(job: StudentJob) {
  const [student, [school, projects]] = await Promise.all([readStudent(job.siswaId, job), readShared(job)])
  return p5CardOf({ ...student, projects }, school, job)
}

/**
 * An empty name falls back as a missing one does: without both names the file is
 * `Rapor_P5_Siswa_Semester.pdf`.
 */
export async function buildRaporP5Pdf(job: StudentJob) {
  const [card, doc] = await Promise.all([readP5Card(job), openPdf()])
  renderRaporP5Page(doc, card)
  return finish(doc, pdfName('Rapor_P5', card.nama || 'Siswa', card.semester || 'Semester'))
}

export const buildRaporP5ClassPdf = (job: ClassJob) =>
  printClass(job, {
    filename: pdfName('Rapor_P5_Sekelas', job.kelasNama || 'Sekelas', job.semesterNama || 'Semester'),
    complaint: 'Gagal memuat rapor P5 untuk',
    failed: 'Gagal memproses pembuatan PDF batch P5.',
    prepare: async (doc) => {
      const [school, projects] = await readShared(job)
      // The student's records are awaited before the first stroke, so a failed reading leaves
      // nothing of this student on the paper.
      return async ({ id }) =>
        renderRaporP5Page(doc, p5CardOf({ ...(await readStudent(id, job)), projects }, school, job))
    },
  })

type Page = P5Card['pages'][number]

/**
 * The first project is drawn on the page that is already open, so the caller must hand over an
 * empty one.
 */
export function renderRaporP5Page(doc: PdfDocument, { identity, pages, signing }: P5Card) {
  doc.setFont('helvetica')
  pages.forEach((page, place) => {
    if (place) doc.addPage()
    text(doc, 'PROJEK PENGUATAN PROFIL PELAJAR PANCASILA (P5)', 105, 17, { size: 11.5, bold: true, align: 'center' })
    const firstPage = doc.getCurrentPageInfo().pageNumber
    // On the page where the table began, the signatures stand no higher than 168: a table ending
    // at 120 puts them there, one ending at 200 puts them at 206. Where the table ran on to
    // another page they follow it directly, so an end at 40 gives 46.
    const end = drawDimensions(doc, page, drawIdentity(doc, identity, page).endY + 4)
    drawSignatures(doc, signing, Math.max(end.endY + 6, end.page === firstPage ? 168 : 0))
  })
}

const drawIdentity = (doc: PdfDocument, identity: string[][], { tema, judul }: Page) =>
  table(doc, {
    startY: 23,
    theme: 'plain',
    margin: margins,
    body: [
      ...withColons(identity),
      [''],
      ['Tema Projek', ':', { content: tema, colSpan: 4 }],
      ['Judul Projek', ':', { content: judul, colSpan: 4 }],
    ],
    styles: { fontSize: 8.5, lineWidth: 0, cellPadding: { vertical: 0.6, left: 0, right: 1 } },
    columnStyles: {
      0: { cellWidth: 32 },
      1: { cellWidth: 4, halign: 'center' },
      2: { cellWidth: 64 },
      3: { cellWidth: 34 },
      4: { cellWidth: 4, halign: 'center' },
      5: { cellWidth: 44 },
    },
    // Only the value of the first identity row is bold. A column style would embolden the values
    // below it too.
    didParseCell: ({ row, column, cell }) => {
      if (row.index === 0 && column.index === 2) cell.styles.fontStyle = 'bold'
    },
  })

function drawDimensions(doc: PdfDocument, { deskripsi, dimensions }: Page, startY: number) {
  const padded = (vertical: number) => ({ cellPadding: { vertical, horizontal: 3 } })
  // The rating and its note stand only in the first sub-element's row and span the rest: of three
  // rows the first has three cells, the others one. Adding those cells to later rows would push
  // them out of their columns.
  const body = dimensions.flatMap(({ dimensi, sub_elements, predikat, catatan }): PdfCell[][] => [
    [{ content: dimensi, colSpan: 3, styles: { fontStyle: 'bold', fillColor: 255, ...padded(2) } }],
    ...sub_elements.map((element, place) => [
      { content: lettered(element, place), styles: padded(2.2) },
      ...(place ? [] : [predikat, catatan].map((content) => ({ content, rowSpan: sub_elements.length }))),
    ]),
  ])
  // The widths 110 + 36 + 36 make 182, as wide as the identity table above.
  const rated = { cellWidth: 36, halign: 'center' } as const
  return table(doc, {
    startY,
    margin: margins,
    head: [[deskripsi, { content: 'Keterangan', colSpan: 2, styles: { halign: 'center' } }]],
    body,
    styles: { ...blackLines, lineWidth: 0.15, fontSize: 7.5, cellPadding: 2 },
    headStyles: { fillColor: 217, textColor: 0, lineWidth: 0.2, minCellHeight: 7 },
    columnStyles: { 0: { cellWidth: 110 }, 1: rated, 2: rated },
  })
}

function drawSignatures(doc: PdfDocument, { place, date, homeroom, principal }: Signing, top: number) {
  // 64.5 is the offset of the lowest line, the principal's NIP. It must grow with the block, or
  // the foot may be given too little room.
  const y = roomFor(doc, top, 64.5)
  text(doc, 'Orang Tua/Wali Siswa,', 16, y, { size: 8.5 })
  text(doc, '.'.repeat(52), 16, y + 24, { size: 8 })
  fitLine(doc, `${place}, ${date}`, 140, y, { width: 62 })
  text(doc, 'Wali Kelas,', 140, y + 4.5, { size: 8.5 })
  signerName(doc, homeroom.nama, 140, y + 24)
  text(doc, nipLine(homeroom.nip), 140, y + 28.5, { size: 8 })
  text(doc, 'Mengetahui;\nKepala Sekolah,', 105, y + 36, { size: 8.5, align: 'center', step: 4.5 })
  signerName(doc, principal.nama, 105, y + 60, { align: 'center', underline: [0.6, 0.25] })
  text(doc, nipLine(principal.nip), 105, y + 64.5, { size: 8, align: 'center' })
}
