/*
 * Prints the final values of a class as one landscape table, with a row for each student and the
 * subjects between the name and the totals. `buildLegerPdf` reads the data, `columnsOf` turns the
 * subjects into widths and value getters, and `drawGrid` lays out the rows. The narrow columns
 * have empty titles there; their upright labels are drawn afterwards on each page of the table.
 * The foot comes last and explains the labels, which it takes from the same `labelsOf` as the head
 * so that both agree.
 */
import { Failure } from '@/core/request'
import { raporApi } from '@/grades/api'
import type { LegerStudent, RaporMapel, RaporSigner } from '@/grades/rules'
import { drawGrid, type GridColumn } from '@/print/pdf/grid'
import { openPdf, pdfText, signerForms, signers, text, type PdfDocument } from '@/print/pdf/writer'

import { finish, nipLine } from './drawing'
import {
  getLegerMapelShortName,
  groupSubjects,
  isEvenSemester,
  issueDayOf,
  issuerOf,
  longDate,
  orDash,
  pdfName,
  type JobPeriod,
  type PeriodNames,
  type RaporSchool,
} from './rules'
import { periodIds, readSchool } from './school'

type Column = GridColumn & {
  /** Stands upright in the head, line beside line. */
  upright?: string[]
  /**
   * `place` is the student's index from zero. What comes back goes through `orDash` before it is
   * printed.
   */
  value: (student: LegerStudent, place: number) => string | number | null | undefined
}

/**
 * In millimetres: 15 + 267 leaves 15 free on the right of a page 297 wide, so the table is centred
 * like the titles at 148.5.
 */
const [LEFT, WIDTH, TOP, HEAD] = [15, 267, 21, 21]

/** Natural and social science are cut to the same words: then a number tells the columns apart. */
function labelsOf(subjects: RaporMapel[]) {
  const labels = subjects.map(({ mapel_name, kode_mapel }) => getLegerMapelShortName(mapel_name, kode_mapel))
  return labels.map((label, place) => {
    // Counts equal labels further left. Two subjects labelled 'MTK' become 'MTK 1' (none before,
    // one after) and 'MTK 2' (one before), while a label that occurs once stays as it is. The cut
    // to 12 leaves room for the space and the number.
    const before = labels.slice(0, place).filter((one) => one === label).length
    return before || labels.includes(label, place + 1) ? `${label.slice(0, 12)} ${before + 1}` : label
  })
}

function columnsOf(subjects: RaporMapel[]): Column[] {
  const labels = labelsOf(subjects)
  const narrow = (upright: string[], width: number, value: Column['value']) => ({ title: '', upright, width, value })
  // A total or average of zero counts as no value and becomes null, while the days of absence are
  // handed on as they are.
  const sums = [
    narrow(['JUMLAH'], 10, ({ total }) => total || null),
    narrow(['RATA-RATA'], 10, ({ rata_rata }) => (rata_rata ? rata_rata.toFixed(1) : null)),
    narrow(['PERINGKAT'], 7, ({ rank }) => rank),
    narrow(['SAKIT'], 6, ({ sakit }) => sakit),
    narrow(['IZIN'], 6, ({ izin }) => izin),
    narrow(['TANPA', 'KETERANGAN'], 7, ({ alpa }) => alpa),
  ]
  // The sums take 46, so 267 - 7 - 19 - 46 = 195 is left for the name and the subjects.
  const free = WIDTH - 7 - 19 - sums.reduce((sum, { width }) => sum + width, 0)
  // At least 50 is kept for the name. With 14 subjects each gets 10 and the name 55; with 20 each
  // gets 7.25 and the name 50. The widths add up to `WIDTH` in either case.
  const each = Math.min(10, (free - 50) / subjects.length)
  return [
    { title: 'NO', width: 7, value: (_, place) => place + 1 },
    { title: 'NIS', width: 19, value: ({ nis }) => nis },
    { title: 'NAMA SISWA', width: free - each * subjects.length, align: 'left', value: (one) => one.nama_siswa },
    ...subjects.map(({ mapel_id }, place) => narrow([labels[place]!], each, ({ nilai }) => nilai[mapel_id])),
    ...sums,
  ]
}

function drawUprightLabels(doc: PdfDocument, columns: Column[], top: number) {
  doc.saveGraphicsState()
  doc.setFont('helvetica', 'bold').setFontSize(5.8).setTextColor(15, 23, 42)
  let left = LEFT
  for (const { upright: lines = [], width } of columns) {
    // Text turned by 90 degrees stands on its baseline, hence the small shift to the right of the
    // middle. Two lines in a column 7 wide begin at 2.5 and 5.1 from its left edge.
    const first = lines.length === 1 ? left + width / 2 + 1 : left + (width - (lines.length - 1) * 2.6) / 2 + 0.3
    lines.forEach((line, place) => doc.text(pdfText(line), first + place * 2.6, top + HEAD - 1.8, { angle: 90 }))
    left += width
  }
  doc.restoreGraphicsState()
}

function drawFoot(
  doc: PdfDocument,
  homeroom: RaporSigner,
  semester: string,
  subjects: RaporMapel[],
  school: RaporSchool,
  end: number,
) {
  // A table ending at 170 has its foot at 178 on the same page; one ending at 176 sends it to the
  // top of a new page.
  const isFull = end > 175
  if (isFull) doc.addPage()
  const y = isFull ? 20 : end + 8
  const labels = labelsOf(subjects)
  const key = subjects.map(({ mapel_name }, place) => `${labels[place]} = ${mapel_name}`).join(';  ')
  text(doc, `Keterangan: ${key}`, LEFT, y - 3, { size: 6, width: 125 })
  const { place, principal } = issuerOf(school)
  const signer = ({ nama, nip }: typeof principal) => ({ name: nama || '.'.repeat(40), number: nipLine(nip) })
  signers(doc, y, signerForms.short, [
    { x: 180, above: 'Mengetahui,', role: 'Kepala Sekolah,', ...signer(principal) },
    {
      x: 250,
      above: `${place}, ${longDate(issueDayOf(school.settings, isEvenSemester(semester)))}`,
      role: 'Wali Kelas,',
      ...signer(homeroom),
    },
  ])
}

/** All final values of a class, on landscape pages. */
export async function buildLegerPdf(
  job: JobPeriod & PeriodNames & { kelasId: string; kelasNama?: string; waliKelas?: RaporSigner },
) {
  const [leger, school, doc] = await Promise.all([
    raporApi.getLeger({ kelas_id: job.kelasId, ...periodIds(job) }),
    readSchool(job),
    openPdf('landscape'),
  ])
  if (!leger.students.length) throw new Failure('Tidak ada siswa di kelas ini untuk dicetak.')
  const kelas = leger.kelas.nama_kelas || job.kelasNama || 'Kelas'
  const semester = leger.semester.nama_semester || job.semesterNama || ''
  const tahun = leger.tahun_pelajaran.tahun || job.tahunPelajaranNama
  // A homeroom teacher given without a name does not count, and the ledger's own is used.
  const homeroom = job.waliKelas?.nama ? job.waliKelas : leger.wali_kelas
  // This one order serves the columns and the key in the foot.
  const subjects = groupSubjects(leger.mapel, school.jenjang).flatMap((group) => group.subjects)
  const columns = columnsOf(subjects)

  text(doc, `LEGER NILAI RAPOR ${school.nama.toUpperCase()}`, 148.5, 13, { size: 11, bold: true, align: 'center' })
  const period = `Semester ${orDash(semester)}  •  Tahun Pelajaran ${orDash(tahun)}`
  text(doc, `Kelas ${kelas}  •  ${period}`, 148.5, 18, { size: 8.5, align: 'center' })
  const rows = leger.students.map((student, place) => columns.map(({ value }) => orDash(value(student, place))))
  const end = drawGrid(doc, TOP, { columns, rows, until: 174, heights: [3.5, 6], headHeight: HEAD, size: 6.5 })
  // Must run before the foot, which may add a page without a table. It also ends on the last page,
  // where the foot belongs.
  for (let page = 1; page <= doc.getNumberOfPages(); page++) {
    doc.setPage(page)
    drawUprightLabels(doc, columns, page === 1 ? TOP : 15)
  }
  drawFoot(doc, homeroom, semester, subjects, school, end)
  return finish(doc, pdfName('Leger', kelas, semester || 'Semester'))
}
