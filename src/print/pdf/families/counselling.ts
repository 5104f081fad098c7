import { formatTanggal } from '@/core/dates'
import { getTenantToday, getTimezoneLabel } from '@/core/time'
import { openNumber } from '@/documents/rules'
import { drawGrid } from '@/print/pdf/grid'
import { drawStudentLetter, meetingDay, writeParagraph, writeRows } from '@/print/pdf/letter'
import type { DrawDocument, PrintRun } from '@/print/pdf/request'
import { table, tableGap, text, type PdfDocument } from '@/print/pdf/writer'

export const renderBpbkDocument: DrawDocument = (doc, run, ...place) => {
  const draw = {
    letter_bk_call: drawSummons,
    student_attendance_card: drawAttendanceCard,
    bk_minutes: drawMinutes,
    bk_statement: drawStatement,
  }[run.printType]
  return (draw ?? drawConsultationCard)(doc, run, ...place)
}

const line = '____________________________'

function studentOf({ filterData, selectedClassId }: PrintRun) {
  const student = filterData.selectedStudent
  const kelas = filterData.classes?.find(({ id }) => String(id) === selectedClassId)
  return {
    name: student?.nama_siswa || line,
    nis: String(student?.nis || '__________'),
    kelas: student?.Kelas?.nama_kelas || kelas?.nama_kelas || '________________',
    parent: student?.nama_wali || student?.nama_ayah || student?.nama_ibu || line,
    address: student?.alamat || line,
  }
}

const drawTitle = (doc: PdfDocument, title: string, y: number, width: number) =>
  text(doc, title, width / 2, y + 6, { size: 11, bold: true, align: 'center' })

function drawStudent(doc: PdfDocument, run: PrintRun, y: number) {
  const { name, nis, kelas } = studentOf(run)
  return writeRows(
    doc,
    [
      ['Nama Siswa', name.toUpperCase(), true],
      ['NIS / NISN', nis],
      ['Kelas', kelas],
    ],
    y,
    [20, 48, 51],
  )
}

const drawSummons: DrawDocument = (doc, run, y, width) => {
  const { nomorSurat, tanggalPertemuan, waktuPertemuan, tempatPertemuan, agendaPertemuan } = run.eventDetails ?? {}
  return drawStudentLetter(doc, y, width, {
    title: 'SURAT PANGGILAN ORANG TUA / WALI SISWA (BK)',
    number: nomorSurat || openNumber(run.module),
    subject: 'Panggilan Orang Tua / Wali Siswa',
    student: studentOf(run),
    opening: [
      'Sehubungan dengan layanan bimbingan dan konseling bagi putra/putri Bapak/Ibu, kami mengharap kehadiran Bapak/Ibu Orang Tua / Wali Siswa pada:',
    ],
    particulars: [
      ['Hari / Tanggal', meetingDay(tanggalPertemuan, run.letterDate)],
      ['Waktu', waktuPertemuan || `08.00 ${getTimezoneLabel()} s.d. Selesai`],
      ['Tempat', tempatPertemuan || 'Ruang Bimbingan Konseling'],
      ['Agenda', agendaPertemuan || 'Layanan Bimbingan Konseling'],
    ],
    closing: [
      'Mengingat pentingnya pertemuan ini, kehadiran Bapak/Ibu sangat kami harapkan. Atas perhatian dan kerja sama Bapak/Ibu kami mengucapkan terima kasih.',
    ],
  })
}

const kinds: Record<string, string> = {
  INDIVIDU: 'Konseling Individu',
  KELOMPOK: 'Konseling Kelompok',
  KARIR: 'Konseling Karir',
}

const drawConsultationCard: DrawDocument = (doc, run, y, width) => {
  drawTitle(doc, 'KARTU KONSULTASI & LAYANAN BK SISWA', y, width)
  const sessions = run.filterData.counselings ?? []
  const body = sessions.length
    ? sessions.map(({ tanggal, tipe, masalah, solusi, status }, index) => [
        index + 1,
        formatTanggal(tanggal),
        kinds[tipe ?? ''] ?? tipe ?? '-',
        masalah || '-',
        solusi || '-',
        status === 'SELESAI' ? 'Selesai' : 'Berjalan',
      ])
    : // An empty card is filled in by hand.
      Array.from({ length: 8 }, (_, index) => [index + 1, '', '', '', '', ''])
  return (
    table(doc, {
      startY: drawStudent(doc, run, y + 16),
      head: [['NO', 'TANGGAL', 'LAYANAN', 'MASALAH', 'TINDAK LANJUT', 'STATUS']],
      body,
      styles: { fontSize: 8.5, cellPadding: 2.5, ...(!sessions.length && { minCellHeight: 15 }) },
      headStyles: { minCellHeight: 0, halign: 'center' },
      columnStyles: {
        0: { cellWidth: 10, halign: 'center' },
        1: { cellWidth: 24 },
        2: { cellWidth: 27 },
        5: { cellWidth: 18 },
      },
    }).endY + tableGap
  )
}

const drawAttendanceCard: DrawDocument = (doc, run, y, width, height) => {
  drawTitle(doc, 'KARTU KONTROL KEHADIRAN SISWA TERBINA (BK)', y, width)
  const columns = [
    { title: 'NO', width: 10 },
    { title: 'HARI / TANGGAL', width: 42 },
    { title: 'JAM\nDATANG', width: 20 },
    { title: 'JAM\nPULANG', width: 20 },
    { title: 'PARAF\nGURU PIKET', width: 26 },
    { title: 'PARAF\nORANG TUA', width: 26 },
    { title: 'KETERANGAN', width: 36 },
  ]
  const rows = Array.from({ length: 20 }, (_, index) => [String(index + 1)])
  const top = drawStudent(doc, run, y + 16)
  return drawGrid(doc, top, { columns, rows, until: height - 42, heights: [7, 9] }) + tableGap
}

const drawMinutes: DrawDocument = (doc, run, y, width, height) => {
  const { tanggalPertemuan, waktuPertemuan, tempatPertemuan, agendaPertemuan } = run.eventDetails ?? {}
  drawTitle(doc, 'BERITA ACARA PERTEMUAN ORANG TUA / WALI SISWA (BK)', y, width)
  const opening =
    'Telah dilaksanakan pertemuan antara pihak sekolah dan orang tua / wali siswa dengan keterangan berikut:'
  y = writeParagraph(doc, opening, y + 16)
  y = writeRows(
    doc,
    [
      ['Hari / Tanggal', meetingDay(tanggalPertemuan || getTenantToday())],
      ['Waktu', waktuPertemuan || line],
      ['Tempat', tempatPertemuan || 'Ruang Bimbingan Konseling'],
      ['Agenda', agendaPertemuan || line],
      ['Orang Tua / Wali', studentOf(run).parent],
    ],
    y + 2,
    [20, 48, 51],
  )
  y = drawStudent(doc, run, y)
  y = writeParagraph(doc, 'Uraian dan kesepakatan pertemuan:', y + 4, { bold: true })
  doc.setDrawColor(148, 163, 184).setLineWidth(0.15)
  // Room to write, down to where the closing lines and the signatures begin.
  for (y += 4; y < height - 70; y += 8) doc.line(15, y, width - 15, y)
  const closing = 'Demikian berita acara ini dibuat dengan sebenarnya untuk dipergunakan sebagaimana mestinya.'
  return writeParagraph(doc, closing, y)
}

const drawStatement: DrawDocument = (doc, run, y, width) => {
  const { parent, address } = studentOf(run)
  drawTitle(doc, 'SURAT PERNYATAAN / PERJANJIAN ORANG TUA / WALI SISWA (BK)', y, width)
  y = writeParagraph(doc, 'Yang bertanda tangan di bawah ini:', y + 16)
  y = writeRows(
    doc,
    [
      ['Nama', parent, true],
      ['Alamat', address],
    ],
    y + 2,
    [20, 48, 51],
  )
  y = writeParagraph(doc, 'adalah orang tua / wali dari siswa:', y + 2)
  y = drawStudent(doc, run, y + 2)
  y = writeParagraph(doc, 'Dengan ini menyatakan bahwa kami:', y + 2)
  const promises = [
    'Bersedia membina dan mengawasi putra/putri kami agar mematuhi tata tertib sekolah.',
    'Bersedia bekerja sama dengan sekolah dan menghadiri pertemuan apabila diperlukan.',
    'Bersedia menerima pembinaan lanjutan sesuai tata tertib apabila kesepakatan ini dilanggar.',
  ]
  const agenda = run.eventDetails?.agendaPertemuan
  ;[...promises, ...(agenda ? [`Kesepakatan khusus: ${agenda}`] : [])].forEach((promise, index) => {
    text(doc, `${index + 1}.`, 20, y + 2)
    y = text(doc, promise, 26, y + 2, { width: width - 41, step: 5 }) + 5
  })
  const closing =
    'Demikian surat pernyataan ini kami buat dengan sadar dan tanpa paksaan dari pihak mana pun, untuk dipergunakan sebagaimana mestinya.'
  return writeParagraph(doc, closing, y + 4) + 4
}
