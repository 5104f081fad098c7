/*
 * Draws the school's letterhead at the top of a PDF page, upright or landscape. Both functions
 * place the two logos, centre the heading lines and the contact line between them, and close with
 * a thick and a thin rule. A running `y` moves down with each line drawn, and the returned height
 * is where the caller continues.
 */
import { letterheadDefaults } from '@/print/letterhead/rules'
import { image, pdfText, text, type PdfDocument } from '@/print/pdf/writer'

import type { PaperSchool } from './paper'

function linesOf({ sekolah }: PaperSchool, branch: string, name: string) {
  // One line of the school's own replaces the whole usual set; the two are not mixed.
  const own = sekolah.print_header_lines?.map((line) => line.text).filter(Boolean) ?? []
  const usual = [
    sekolah.nama_dinas_atas || letterheadDefaults.nama_dinas_atas,
    sekolah.nama_dinas_bawah || 'DINAS PENDIDIKAN',
    sekolah.nama_cabang_dinas || branch,
    sekolah.nama || name,
  ]
  return (own.length ? own : usual).map((line) => line.toUpperCase())
}

/** Returns where the text goes on. */
export function drawLetterheadPortrait(doc: PdfDocument, school: PaperSchool, branch?: string) {
  const { alamat, telepon, website, email } = school.sekolah
  image(doc, school.options?.logoDaerahBase64, { x: 16, y: 11, width: 17, height: 17 })
  image(doc, school.options?.logoSekolahBase64, { x: 177, y: 11, width: 17, height: 17 })
  const lines = linesOf(school, branch || 'CABANG DINAS PENDIDIKAN', 'SATUAN PENDIDIKAN')
  let y = 14
  for (const [place, line] of lines.entries()) {
    const isLast = place === lines.length - 1
    // The first two lines and the last are bold. The last, the school's name in the usual set, is
    // also the largest.
    text(doc, line, 105, y, { align: 'center', bold: isLast || place < 2, size: isLast ? 12.5 : place < 2 ? 11 : 10 })
    y += isLast ? 5 : 4.2
  }
  const contact = [alamat, telepon && `Telp. ${telepon}`, website, email].filter(Boolean).join(' • ')
  if (contact) y = text(doc, contact, 105, y, { align: 'center', size: 8.2, width: 138 }) + 4
  // Four lines without contact end at 14 + 3 × 4.2 + 5 = 31.6, so the rule is held at 33, below
  // the logos that end at 28. The text then goes on at 40.
  y = Math.max(y + 1, 33)
  doc.setDrawColor(0).setLineWidth(0.75).line(16, y, 194, y)
  doc.setLineWidth(0.25).line(16, y + 1.1, 194, y + 1.1)
  return y + 7
}

export function drawLetterheadLandscape(doc: PdfDocument, school: PaperSchool) {
  const { alamat, telepon, website, email } = school.sekolah
  image(doc, school.options?.logoDaerahBase64, { x: 14, y: 9, width: 16, height: 16 })
  image(doc, school.options?.logoSekolahBase64, { x: 267, y: 9, width: 16, height: 16 })
  const lines = linesOf(school, letterheadDefaults.nama_cabang_dinas, letterheadDefaults.name)
  let y = 12
  for (const [place, line] of lines.entries()) {
    const isLast = place === lines.length - 1
    // The last line is tested first, so a single line gets the large size.
    text(doc, line, 148.5, y, { align: 'center', bold: isLast, size: isLast ? 13 : place ? 9 : 10 })
    y += isLast ? 4.5 : 3.8
  }
  const contact = [alamat, telepon && `Telp: ${telepon}`, email && `Email: ${email}`, website && `Web: ${website}`]
    .filter(Boolean)
    .join(' | ')
  if (contact) y = text(doc, contact, 148.5, y, { align: 'center', size: 7.5 }) + 3.5
  y = Math.max(y, 26) // below the logos, however few the lines
  doc.setDrawColor(0).setLineWidth(1.1).line(14, y, 283, y)
  doc.setLineWidth(0.3).line(14, y + 0.8, 283, y + 0.8)
  return y + 5
}

/** Returns where the line ends. */
export function italic(
  doc: PdfDocument,
  line: string,
  x: number,
  y: number,
  { size, color = 0, align }: { size: number; color?: number; align?: 'center' },
) {
  // Font and size are set before the width is measured below, and they stay set on the document
  // afterwards. Both calls use `pdfText`, so the text measured is the text drawn.
  doc.setFont('times', 'italic').setFontSize(size).setTextColor(color).text(pdfText(line), x, y, { align })
  return x + doc.getTextWidth(pdfText(line))
}
