/*
 * Builds the transcript of one student: letterhead, identity, a table with the marks of each
 * semester, boxes with the results, and the principal's signature. School facts and pictures are
 * read first, then everything is drawn downwards on one document. The heights of the head are
 * fixed; from the end of the table on, each block is placed by the one above it and may move to a
 * new page.
 */
import { isVocational } from '@/academic/rules'
import { formatTanggalIndonesia } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import type { TranskripData } from '@/grades/rules'
import { resolveLetterhead, type LetterheadInfo } from '@/print/letterhead/rules'
import { image, openPdf, table, text, type PdfDocument } from '@/print/pdf/writer'
import { normalizeStudentIdentity, type StudentIdentity } from '@/students/identity/rules'

import { mergeStudent } from './biodata'
import { fitLine, margins, nipLine, signerName } from './drawing'
import { orDash, pdfName, resultText, semesterValues, transcriptValue, type ListedStudent } from './rules'
import { embed, readSchool } from './school'

export async function buildTranskripPdf(selected: ListedStudent, transcript: TranskripData) {
  // Asked without a period, so the school comes without report settings or majors.
  const [school, doc] = await Promise.all([readSchool(), openPdf()])
  const letterhead = resolveLetterhead({ tenant: school.tenant, sekolah: school.profile })
  const [emblem, logo] = await Promise.all([embed(letterhead.logo_daerah_url), embed(letterhead.logo_url)])
  // The student chosen in the list and the one in the transcript are merged before the identity is
  // normalised, so drawing and file name use the same values.
  const student = normalizeStudentIdentity(mergeStudent(selected, transcript.siswa))

  drawLetterhead(doc, { ...letterhead, name: school.nama || 'SEKOLAH MENENGAH KEJURUAN' }, emblem, logo)
  text(doc, 'TRANSKRIP NILAI REKAPITULASI HASIL BELAJAR', 105, 40, { size: 12, bold: true, align: 'center' })
  text(doc, 'Kompilasi Nilai Semester 1 s.d. Semester Akhir & Nilai Sekolah', 105, 44, { size: 9, align: 'center' })
  const hasTrades = isVocational(school.jenjang)
  drawIdentity(doc, student, transcript, hasTrades)

  // Adds a page when y is past the limit and goes on at 18 there. As it changes the document, it
  // has to be called once for each block and in the order of drawing.
  const below = (y: number, limit: number) => (y > limit ? (doc.addPage(), 18) : y)
  const results = below(drawGrades(doc, transcript).endY + 4, 242)
  drawResults(doc, transcript, results, hasTrades)
  // The boxes are 16 high, which leaves a gap of 6. Boxes at 240 put the signature at 262, past
  // 257, so it goes to 18 on a new page. At 257 its last line would stand at 285.5.
  const y = below(results + 22, 257)
  text(doc, `${school.kota}, ${formatTanggalIndonesia(getTenantToday())}\nKepala Sekolah,`, 135, y, {
    size: 8.5,
    step: 4.5,
  })
  signerName(doc, school.principal.nama, 135, y + 24.5)
  text(doc, nipLine(school.principal.nip), 135, y + 28.5, { size: 8.5 })

  // A dash stands for a missing NIS and would say nothing in a file name.
  const fileName = pdfName('TRANSKRIP_NILAI', student.nama, student.nis === '-' ? 'NIS' : student.nis)
  return { blob: doc.output('blob'), fileName }
}

function drawLetterhead(doc: PdfDocument, head: LetterheadInfo, emblem: string | null, logo: string | null) {
  // A logo that cannot be drawn gives its room to the text. With both, the lines are centred on
  // 105 within 138; with the emblem only, on 116 within 160.
  const left = image(doc, emblem, { x: 14, y: 13, width: 20, height: 20 }) ? 36 : 14
  const right = image(doc, logo, { x: 176, y: 13, width: 20, height: 20 }) ? 174 : 196
  const line = (value: string, y: number, size: number, bold = false) =>
    fitLine(doc, value, (left + right) / 2, y, { size, bold, align: 'center', width: right - left })
  // A missing phone or email is dropped before joining, so no separator is left without a
  // neighbour.
  const contact = [head.address, head.phone && `Telp: ${head.phone}`, head.email && `Email: ${head.email}`]
  line(head.nama_dinas_atas.toUpperCase(), 16, 8.5)
  line(head.nama_dinas_bawah.toUpperCase(), 20, 8.5)
  line(head.name.toUpperCase(), 25, 11, true)
  line(contact.filter(Boolean).join(' | '), 30, 7.5)
  doc.setDrawColor(0).setLineWidth(0.8).line(14, 34, 196, 34)
  doc.setLineWidth(0.2).line(14, 34.8, 196, 34.8)
}

function drawIdentity(doc: PdfDocument, student: StudentIdentity, { ringkasan }: TranskripData, hasTrades: boolean) {
  // Lines count from 0 at y 50 and are 4.2 apart, so the third stands at 58.4, above the table at
  // 64.4. The pair holds the x of the label and of the colon.
  const fact = (label: string, value: string, line: number, [x, colon]: [number, number], bold = false) => {
    const y = 50 + line * 4.2
    text(doc, label, x, y, { size: 8.5 })
    text(doc, ':', colon, y, { size: 8.5 })
    fitLine(doc, orDash(value), colon + 3, y, { bold, width: 58 })
  }
  fact('Nama Peserta Didik', student.nama.toUpperCase(), 0, [14, 46], true)
  fact('Tempat, Tgl Lahir', student.ttlFormatted, 1, [14, 46])
  // Without a programme its place stays empty; the right column keeps its own lines.
  if (hasTrades) fact('Program Keahlian', student.programKeahlian, 2, [14, 46])
  fact('NIS / NISN', `${student.nis} / ${student.nisn}`, 0, [110, 135])
  fact('Rombel / Kelas', student.namaKelas, 1, [110, 135])
  fact('Status Kelulusan', ringkasan.status_kelulusan, 2, [110, 135], true)
}

function drawGrades(doc: PdfDocument, transcript: TranskripData) {
  const { headers, transkrip } = transcript
  // A four-year course has two semesters more in the same room.
  const semester = { cellWidth: Math.min(16, 96 / headers.length) }
  // The semesters start at column 2, after number and name, and the average follows at
  // headers.length + 2. Each row must have one value for each header, or the average slips out of
  // its column.
  return table(doc, {
    startY: 64.4,
    margin: margins,
    head: [['No', 'Mata Pelajaran', ...headers.map(({ label }) => label), 'Rata-Rata\nIjazah']],
    body: transkrip.map((row, place) => [
      place + 1,
      row.mapel_name,
      ...semesterValues(transcript, row),
      transcriptValue(row.rata_rata_mapel),
    ]),
    styles: { fontSize: 8, cellPadding: 1.8, lineColor: 180, textColor: 30, halign: 'center', valign: 'middle' },
    headStyles: { fillColor: [245, 247, 250], textColor: 30, lineColor: 100, lineWidth: 0.2 },
    columnStyles: {
      ...Object.fromEntries(headers.map((_, place) => [place + 2, semester])),
      0: { cellWidth: 10 },
      1: { halign: 'left' },
      [headers.length + 2]: { cellWidth: 20, fontStyle: 'bold' },
    },
  })
}

function drawResults(doc: PdfDocument, { ringkasan }: TranskripData, y: number, hasTrades: boolean) {
  const { rata_rata_ijazah, nilai_ukk: ukk, nilai_pkl: pkl } = ringkasan
  // Other schools get the first box only. Without a UKK result the box says that it is integrated,
  // while a missing PKL goes to resultText as undefined.
  const boxes = [
    ['RATA-RATA KUMULATIF IJAZAH', transcriptValue(rata_rata_ijazah)],
    ...(hasTrades
      ? ([
          ['UJI KOMPETENSI KEAHLIAN (UKK)', ukk ? resultText(ukk.nilai_praktik, ukk.predikat) : 'TERINTEGRASI'],
          ['PRAKTIK KERJA LAPANGAN (PKL)', resultText(pkl?.nilai_akhir, pkl?.predikat)],
        ] as const)
      : []),
  ] as const
  // The page of 210 less 14 on either side, in three parts. The first two boxes give up 2 as a
  // gap, and the last reaches the right margin.
  const third = (210 - 28) / 3
  boxes.forEach(([label, value], place) => {
    const x = 14 + place * third
    doc.setDrawColor(200).setFillColor(250, 250, 252).setLineWidth(0.2)
    doc.roundedRect(x, y, place < 2 ? third - 2 : third, 16, 2, 2, 'FD')
    text(doc, label, x + 3, y + 5, { size: 7.5 })
    // The average is set larger than the other two and its baseline half a millimetre lower. Long
    // results have to fit the width inside the box.
    fitLine(doc, value, x + 3, y + (place ? 11.5 : 12), { size: place ? 10 : 14, bold: true, width: third - 8 })
  })
}
