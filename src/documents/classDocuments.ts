import type { Kelas } from '@/academic/classes/rules'
import { cache } from '@/core/cache'
import { ownNip } from '@/core/format'
import { logger } from '@/core/logger'
import { drawClassFacts, resolveSchoolYearLabel, signingPlaceAndDate } from '@/print/pdf/headings'
import { drawPdfKopSurat } from '@/print/pdf/letterhead'
import { principalLines } from '@/print/pdf/principal'
import {
  letPageDraw,
  openPdf,
  pageSize,
  pdfText,
  signers,
  table,
  text,
  type PdfCell,
  type PdfDocument,
  type PdfTable,
  type SignerForm,
} from '@/print/pdf/writer'
import { siswaQueries } from '@/students/queries'
import { sitsInClass, type Siswa } from '@/students/rules'
import type { GuruMapel } from '@/teachers/assignments/rules'

import { chosenClasses, type GenerationOptions, type GenerationRequest } from './rules'

type Sheet = { request: GenerationRequest; kelas?: Kelas; students: Siswa[]; guruMapelList: GuruMapel[] }

/** Draws a document from y on and returns the y below its table. */
type Draw = (doc: PdfDocument, y: number, sheet: Sheet) => number

type ClassDocument = { draw: Draw; close: (doc: PdfDocument, y: number, sheet: Sheet) => void; listsStudents?: boolean }

const documents: Record<string, ClassDocument> = {
  attendance: { draw: drawAttendance, close: signByHomeroom, listsStudents: true },
  journal: { draw: drawJournal, close: signByBoth },
  roster: { draw: drawClassList, close: signByBoth, listsStudents: true },
  sk_load: { draw: drawTeachingLoad, close: signByPrincipal },
}

/** Makes the papers of a new school year: one run of pages for each class, or one for the whole school. */
export async function generateClassDocuments(
  request: GenerationRequest,
  guruMapelList: GuruMapel[],
  { signal, onProgress, onMissing }: GenerationOptions,
): Promise<Blob> {
  const doc = await openPdf()
  const document = documents[request.selectedPrintType]
  const isForSchool = request.selectedPrintType === 'sk_load'
  const runs = isForSchool ? [undefined] : chosenClasses(request.classes, request.selectedClassId)
  // Asked for all at once: one after the other, a whole school would take minutes on a slow network.
  const lists = runs.map((kelas) => (kelas && document?.listsStudents ? studentsOf(kelas, onMissing) : []))
  for (const [index, kelas] of runs.entries()) {
    signal.throwIfAborted()
    onProgress(index, runs.length)
    const students = (await lists[index]) ?? []
    if (index > 0) doc.addPage()
    drawSheet(doc, { request, kelas, students, guruMapelList }, document)
    await letPageDraw()
  }
  signal.throwIfAborted()
  return doc.output('blob')
}

async function studentsOf(kelas: Kelas, onMissing: GenerationOptions['onMissing']) {
  try {
    // Once a document is drawn anew before it is printed, its lists are read anew, too.
    const list = { ...siswaQueries.whole({ kelas_id: kelas.id, limit: 150 }), staleTime: 60_000 }
    const students = await cache.fetchQuery(list)
    return students
      .filter(sitsInClass)
      .sort((a, b) => a.nama_siswa.toUpperCase().localeCompare(b.nama_siswa.toUpperCase(), 'id'))
  } catch (error) {
    logger.error(`Gagal memuat siswa untuk kelas ${kelas.nama_kelas}:`, error)
    onMissing(`siswa ${kelas.nama_kelas}`)
    return []
  }
}

function drawSheet(doc: PdfDocument, sheet: Sheet, document: ClassDocument | undefined) {
  const { sekolah, tenantInfo, logoDaerahBase64, logoSekolahBase64, includeSchoolLogo } = sheet.request
  const { width, height } = pageSize(doc)
  const y = drawPdfKopSurat(doc, width, sekolah, tenantInfo, logoDaerahBase64, logoSekolahBase64, includeSchoolLogo)
  if (!document) return
  const end = document.draw(doc, y, sheet)
  const isFull = end + closingHeight > height - paperEdge
  if (isFull) doc.addPage()
  document.close(doc, (isFull ? 20 : end) + 8, sheet)
}

/** From a table to the last line of the signatures below it. */
const closingHeight = 36
/** Where printers can't reach. */
const paperEdge = 8

/** What is left for a table from y on, its signatures below it. */
const roomFor = (doc: PdfDocument, y: number) => pageSize(doc).height - paperEdge - closingHeight - y

const middle = 105
const centred = { align: 'center', width: 180 } as const
const inTheMiddle = { halign: 'center', valign: 'middle' } as const

/** Black rules; grey heads for lists, white ones for what is filled in by hand. */
const grid = (doc: PdfDocument, options: PdfTable, headFill: [number, number, number] = [241, 245, 249]) =>
  table(doc, {
    ...options,
    styles: { lineColor: 0, textColor: headFill[0] === 255 ? 0 : [15, 23, 42], ...options.styles },
    headStyles: {
      fillColor: headFill,
      textColor: headFill[0] === 255 ? 0 : [15, 23, 42],
      lineColor: 0,
      ...options.headStyles,
    },
  }).endY

const yearOf = ({ request }: Sheet) => request.checklistData?.current_year?.tahun || resolveSchoolYearLabel()

/** Centred titles need no air at their sides, which narrow columns don't have. */
const heads = (padding: number, titles: string[], ...left: string[]): PdfCell[][] => [
  titles.map((content) => ({
    content,
    styles: left.includes(content)
      ? { halign: 'left', cellPadding: padding }
      : { halign: 'center', cellPadding: { vertical: padding, horizontal: 0.4 } },
  })),
]

const lessons = Array.from({ length: 12 }, (_, index) => index + 1)

/** Two days, lesson by lesson. */
function drawAttendance(doc: PdfDocument, y: number, sheet: Sheet) {
  const { kelas, students } = sheet
  text(doc, 'DAFTAR HADIR HARIAN SISWA', middle, y + 6, { ...centred, size: 11, bold: true })
  text(doc, `TAHUN PELAJARAN ${yearOf(sheet)}`, middle, y + 10, { ...centred, size: 9.5, bold: true })
  drawClassFacts(doc, kelas, y + 16, '-')

  const tall = (content: string, styles: object = inTheMiddle) => ({ content, rowSpan: 3, styles })
  const day = { content: `Hari / Tanggal :\n${'.'.repeat(52)}`, colSpan: 12, styles: inTheMiddle }
  const hours = { content: 'JAM KE-', colSpan: 12, styles: inTheMiddle }
  const empty = Array<string>(24).fill('')
  const rows = students.map(({ nis, nisn, nama_siswa }, index) => [
    index + 1,
    nis || '-',
    nisn || '-',
    nama_siswa.toUpperCase(),
    ...empty,
  ])
  const white: [number, number, number] = [255, 255, 255]
  // Ticks are set by hand: the rows take the room that the page has. A long name has two lines.
  doc.setFont('helvetica', 'normal').setFontSize(5.5)
  const names = students.flatMap(({ nama_siswa }) => doc.splitTextToSize(pdfText(nama_siswa.toUpperCase()), 36))
  const room = roomFor(doc, y + 39) / (names.length + 1)
  return grid(
    doc,
    {
      startY: y + 24,
      head: [
        [tall('NO'), tall('NIS'), tall('NISN'), tall('NAMA SISWA', { valign: 'middle' }), day, day],
        [hours, hours],
        [...lessons, ...lessons].map((content) => ({ content, styles: inTheMiddle })),
      ],
      // A line below the last name keeps others from being added.
      body: [...rows, ['', '', '', { content: '+++', styles: { halign: 'center' } }, ...empty]],
      styles: { fontSize: 5.5, cellPadding: 0.8, valign: 'middle' },
      bodyStyles: { minCellHeight: Math.min(5.2, room) },
      columnStyles: {
        0: { cellWidth: 6, halign: 'center' },
        1: { cellWidth: 15, halign: 'center' },
        2: { cellWidth: 15, halign: 'center' },
        3: { cellWidth: 38 },
      },
    },
    white,
  )
}

function drawHeading(doc: PdfDocument, title: string, y: number, sheet: Sheet) {
  text(doc, title, middle, y + 6, { ...centred, size: 10, bold: true })
  const kelas = sheet.kelas?.nama_kelas.toUpperCase() || '---'
  text(doc, `KELAS: ${kelas}  |  TAHUN PELAJARAN: ${yearOf(sheet)}`, middle, y + 11, { ...centred, size: 8 })
}

function drawJournal(doc: PdfDocument, y: number, sheet: Sheet) {
  drawHeading(doc, 'BUKU JURNAL HARIAN KEGIATAN BELAJAR MENGAJAR (KBM)', y, sheet)
  const free = ['MATA PELAJARAN', 'URAIAN MATERI / KD YANG DIAJARKAN', 'SISWA TIDAK HADIR (NAMA & ALASAN)']
  const widths = [8, 25, 12, 35, 60, 25, 15]
  return grid(doc, {
    startY: y + 16,
    head: heads(2, ['NO', 'HARI /\nTANGGAL', 'JAM\nKE-', ...free, 'PARAF GURU'], ...free),
    body: Array.from({ length: 8 }, (_, index) => [index + 1, '', '', '', '', '', '']),
    styles: { fontSize: 8, cellPadding: 2, minCellHeight: 12 },
    headStyles: { minCellHeight: 6 },
    columnStyles: Object.fromEntries(
      widths.map((cellWidth, index) => [index, { cellWidth, halign: [0, 2].includes(index) ? 'center' : 'left' }]),
    ),
  })
}

const genderOf = ({ jenis_kelamin }: Siswa) => {
  const gender = jenis_kelamin.trim().toUpperCase()
  return gender ? (gender.startsWith('L') ? 'L' : 'P') : '-'
}

/** A long name is set smaller: its second line would push the signatures to a page of their own. */
function inOneLine(doc: PdfDocument, name: string, width: number): PdfCell {
  const length = doc.setFont('helvetica', 'normal').setFontSize(7.5).getTextWidth(pdfText(name))
  return length <= width ? name : { content: name, styles: { fontSize: Math.max(5, (7.5 * width) / length) } }
}

function drawClassList(doc: PdfDocument, y: number, sheet: Sheet) {
  drawHeading(doc, 'DAFTAR KELAS & DAFTAR FORMAT PENILAIAN GURU', y, sheet)
  const grades = Array.from({ length: 10 }, (_, index) => `COL ${index + 1}`)
  // A full class moves together a little, so that its signatures stay on the same page.
  const room = roomFor(doc, y + 22) / (sheet.students.length + 2)
  const vertical = Math.max(0.7, Math.min(1.2, (room - 3.1) / 2))
  return grid(doc, {
    startY: y + 16,
    head: heads(1.2, ['NO', 'NIS / NISN', 'NAMA LENGKAP SISWA', 'L/P', ...grades], 'NAMA LENGKAP SISWA'),
    body: sheet.students.map((siswa, index) => [
      index + 1,
      siswa.nis || '-',
      inOneLine(doc, siswa.nama_siswa.toUpperCase(), 45),
      genderOf(siswa),
      ...grades.map(() => ''),
    ]),
    styles: { fontSize: 7.5, cellPadding: { vertical, horizontal: 1.2 }, valign: 'middle' },
    columnStyles: {
      0: { cellWidth: 6, halign: 'center' },
      1: { cellWidth: 16, halign: 'center' },
      2: { cellWidth: 48 },
      3: { cellWidth: 6, halign: 'center' },
    },
  })
}

function drawTeachingLoad(doc: PdfDocument, y: number, sheet: Sheet) {
  const school = sheet.request.sekolah?.nama?.toUpperCase() || 'SMK NEGERI CONTOH KELVORA'
  const bold = { ...centred, size: 9.5, bold: true, step: 4 }
  // A long school name takes a second line and pushes the rest down.
  const top = text(doc, `LAMPIRAN SURAT KEPUTUSAN KEPALA ${school}`, middle, y + 5, bold) - 5
  // The school's office gives the decree its number.
  const number = `NOMOR: ${'.'.repeat(50)}`
  text(doc, number, middle, top + 9, bold)
  text(doc, 'DISTRIBUSI GURU PENGAMPU BEBAN TUGAS MENGAJAR', middle, top + 15, { ...centred, size: 10, bold: true })
  text(doc, `TAHUN PELAJARAN: ${yearOf(sheet)}`, middle, top + 19, { ...centred, size: 8 })
  const free = ['NAMA GURU / NIP', 'MATA PELAJARAN YANG DIAMPU']
  return grid(doc, {
    startY: top + 23,
    head: heads(2, ['NO', ...free, 'KODE MAPEL'], ...free),
    margin: { top: 15, right: 20, bottom: 12, left: 20 },
    body: onceForEachSubject(sheet.guruMapelList).map(({ Guru, Mapel }, index) => [
      index + 1,
      `${Guru?.nama_guru || '---'}\nNIP: ${ownNip(Guru?.nip) || '---'}`,
      Mapel?.nama_mapel.toUpperCase() || '---',
      Mapel?.kode_mapel || '---',
    ]),
    styles: { fontSize: 8, cellPadding: 2 },
    columnStyles: {
      0: { cellWidth: 8, halign: 'center' },
      1: { cellWidth: 62 },
      2: { cellWidth: 70 },
      3: { cellWidth: 30, halign: 'center' },
    },
  })
}

/** Who teaches a subject in seven classes is assigned it seven times. */
const onceForEachSubject = (assignments: GuruMapel[]) => [
  ...new Map(assignments.map((one) => [`${one.guru_id} ${one.mapel_id}`, one])).values(),
]

/** The name and the number under which a class's homeroom teacher signs; dots for what is filled in by hand. */
function homeroomSigner(kelas: Pick<Kelas, 'WaliKelas'> | undefined) {
  const guru = kelas?.WaliKelas[0]?.Guru
  const nip = ownNip(guru?.nip)
  const kind = nip.replace(/\s/g, '').length === 16 ? 'NUPTK' : 'NIP'
  return {
    name: guru?.nama_guru || '_'.repeat(23),
    number: nip ? `${kind}. ${nip}` : `NIP/NUPTK. ${'.'.repeat(30)}`,
  }
}

const attendanceForm: SignerForm = { above: -4, name: 20, number: 24, size: 8.5, nameSize: 8.5, numberSize: 7.5 }
const homeroomForm: SignerForm = { above: -4, name: 18, number: 22, size: 8, nameSize: 8, numberSize: 7.5 }
const principalForm: SignerForm = { above: -4, name: 22, number: 26, size: 8, nameSize: 8, numberSize: 7.5 }

function signByHomeroom(doc: PdfDocument, y: number, { kelas }: Sheet) {
  signers(doc, y + 4, attendanceForm, [{ x: 150, role: 'Wali Kelas,', ...homeroomSigner(kelas) }])
}

function signByBoth(doc: PdfDocument, y: number, sheet: Sheet) {
  const role = `Wali Kelas ${sheet.kelas?.nama_kelas || '---'}`
  signers(doc, y + 4, homeroomForm, [{ x: 40, above: 'Mengetahui,', role, ...homeroomSigner(sheet.kelas) }])
  signByPrincipal(doc, y, sheet)
}

function signByPrincipal(doc: PdfDocument, y: number, { request }: Sheet) {
  const above = signingPlaceAndDate(request)
  signers(doc, y, principalForm, [{ x: 150, above, role: 'Kepala Sekolah,', ...principalLines(request) }])
}
