/*
 * Draws one counselling assessment as a PDF and returns it as a blob. The cursor y runs down the
 * page: the letterhead gives its first value, and each section is placed from it and then moves it
 * on. Only the analysis and the signatures can go over to a new page, since the parts above them
 * are placed without asking for room.
 */
import { formatTenantDateTime } from '@/core/dates'
import { Failure } from '@/core/request'
import { readSchoolForPrint } from '@/documents/embeds'
import { signingCity } from '@/print/pdf/headings'
import { drawPdfKopSurat } from '@/print/pdf/letterhead'
import { openPdf, pageSize, pdfText, text, type PdfDocument } from '@/print/pdf/writer'

import type { Asesmen } from './rules'

const longDate = (day: string | Date) => formatTenantDateTime(day, { day: '2-digit' })
const STEP = 4.5
const blank = '_'.repeat(27)

/** One result, for the parent and the counsellor to sign. */
export async function printAssessmentReport(record: Asesmen) {
  const [doc, school] = await Promise.all([openPdf(), readSchoolForPrint()])
  const { sekolah, tenantInfo, logoDaerahBase64, logoSekolahBase64 } = school
  // Either source is enough for the letterhead; the report stops only when both are missing,
  // before anything is drawn.
  if (!sekolah && !tenantInfo) throw new Failure('Kop surat gagal dimuat.')
  const { width, height } = pageSize(doc)
  const { Siswa } = record

  let y = drawPdfKopSurat(doc, width, sekolah, tenantInfo, logoDaerahBase64, logoSekolahBase64, true) + 12
  text(doc, 'LAPORAN HASIL ASESMEN BK SISWA', width / 2, y, { size: 11, bold: true, align: 'center' })
  y += 8
  const fact = (label: string, value: string | null | undefined, x: number, top: number) => {
    text(doc, label, x, top, { size: 9, bold: true })
    text(doc, `: ${value || '-'}`, x + 30, top, { size: 9 })
  }
  fact('Nama Siswa', Siswa?.nama_siswa, 15, y)
  fact('NIS / NISN', Siswa?.nis, 115, y)
  fact('Kelas', Siswa?.Kelas?.nama_kelas, 15, y + 5)
  fact('Tanggal Tes', longDate(record.tanggal), 115, y + 5)
  y += 15

  heading(doc, 'I. Jenis Asesmen / Tes Psikologis', y)
  text(doc, record.nama_asesmen, 15, y + 6, { size: 9, width: width - 30 })
  y += 14

  heading(doc, 'II. Hasil Kategori / Skor Capaian', y)
  const score = record.hasil_skor || 'TIDAK ADA SKOR SPESIFIK'
  // The box is 8 wider than the text, at least 60 and at most the width between the margins: a
  // score 40 wide gets 60, one 90 wide gets 98.
  const box = Math.min(width - 30, Math.max(60, doc.setFontSize(9).getTextWidth(pdfText(score)) + 8))
  doc
    .setFillColor(241, 245, 249)
    .setDrawColor(203, 213, 225)
    .rect(15, y + 4, box, 8, 'FD')
  text(doc, score, 15 + box / 2, y + 9.5, { size: 9, bold: true, color: [15, 23, 42], align: 'center', width: box })
  y += 20

  heading(doc, 'III. Hasil Analisis Diagnostik & Rekomendasi Konselor', y)
  const analysis = pdfText(record.keterangan || 'Tidak ada keterangan analisis lebih lanjut.')
  // Splitting measures with the font in force, so font and size must be set first.
  const lines: string[] = doc
    .setFont('helvetica', 'normal')
    .setFontSize(9)
    .splitTextToSize(analysis, width - 30)
  // Opens a new page when the wanted position would enter the foot, and then answers 20 as the new
  // top.
  const below = (wanted: number, foot: number) => (wanted > height - foot ? (doc.addPage(), 20) : wanted)
  y += 6
  for (const line of lines) y = text(doc, line, 15, below(y, 15), { size: 9 }) + STEP

  // The signatures reach down to y + 42, so a foot of 55 keeps the block whole on one page, with
  // 13 to spare.
  y = below(y + 14, 55)
  const sign = (x: number, above: string, role: string, name: string, isBold: boolean) => {
    text(doc, above, x, y + 10, { align: 'center' })
    text(doc, role, x, y + 14, { align: 'center', bold: true })
    text(doc, name, x, y + 38, { align: 'center', bold: isBold })
  }
  sign(40, 'Mengetahui,', 'Orang Tua / Wali Siswa,', `( ${'_'.repeat(33)} )`, false)
  sign(
    155,
    `${signingCity(sekolah, tenantInfo)}, ${longDate(new Date())}`,
    'Guru BK / Konselor Kelas,',
    record.Petugas?.full_name || blank,
    true,
  )
  text(doc, `NIP. ${blank}`, 155, y + 42, { size: 8.5, align: 'center' })
  return doc.output('blob')
}

function heading(doc: PdfDocument, title: string, y: number) {
  text(doc, title, 15, y, { bold: true })
  doc
    .setDrawColor(0)
    .setLineWidth(0.2)
    .line(15, y + 1.5, pageSize(doc).width - 15, y + 1.5)
}
