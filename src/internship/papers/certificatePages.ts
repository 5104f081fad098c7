/*
 * Draws the front and the back of an internship certificate on the current page of an open PDF.
 * Text runs downwards: the helpers return the y at which they ended or the next row stands, and
 * the following call starts from it, so the order of calls is the order on paper. Both sides take
 * the result from `certificateResult` and the line of place and date from `issueLine`, which keeps
 * them in agreement.
 */
import { formatTtl } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { INDUSTRY_COMPONENTS, isFilled, scoreText, typedScore } from '@/internship/grading/rules'
import { letterheadDefaults, letterheadLine, type StoredLetterheadLine } from '@/print/letterhead/rules'
import { signingCity } from '@/print/pdf/headings'
import { image, pdfText, table, text, type PdfCell, type PdfDocument } from '@/print/pdf/writer'

import { blackGrid, greyHead, nipLine, orDash, signerName, underlined } from './drawing'
import { sizedLines } from './letterhead'
import {
  certificateResult,
  certificateTotals,
  formatPklDate,
  getPklGradeLetter,
  getPklPredikatLabel,
  type CertificateBackOptions,
  type PklCertificateData,
} from './records'

/**
 * Half of 297, the width of a landscape A4 page in millimetres. The rules from 20 to 277 have the
 * same middle.
 */
const MIDDLE = 148.5
const centred = { align: 'center' } as const

export type CertificateImages = Partial<
  Record<'logoDaerahBase64' | 'logoSekolahBase64' | 'fotoSiswaBase64', string | null>
>

/**
 * A stored `-` counts as no value, so it gives way to a default or drops out instead of being
 * printed.
 */
const known = (value?: string | null) => (value === '-' ? '' : (value ?? ''))
const schoolName = ({ sekolah }: PklCertificateData) => known(sekolah.nama) || letterheadDefaults.name
/**
 * A stored line is printed as it stands, with no city put before it. Without one, the line is made
 * of the city and today's date.
 */
const issueLine = ({ tanggal_terbit, sekolah }: PklCertificateData) =>
  tanggal_terbit || `${signingCity(sekolah)}, ${formatPklDate(getTenantToday())}`

/** Returns where its rule stands. */
function drawLetterhead(doc: PdfDocument, data: PklCertificateData, images: CertificateImages) {
  const { sekolah } = data
  image(doc, images.logoDaerahBase64, { x: 20, y: 12, width: 26, height: 26 })
  image(doc, images.logoSekolahBase64, { x: 251, y: 12, width: 26, height: 26 })
  const own = sekolah.print_header_lines
  const offices = (['nama_dinas_atas', 'nama_dinas_bawah', 'nama_cabang_dinas'] as const).map(
    (office) => sekolah[office] || letterheadDefaults[office],
  )
  // The school's own lines replace the whole set if there are any. Otherwise come the three
  // offices, each with its own default, and the school's name last, where `sizedLines` treats it
  // as the last line.
  const stored: StoredLetterheadLine[] = Array.isArray(own) && own.length ? own : [...offices, schoolName(data)]
  const between = { ...centred, width: 200 }
  // Each line moves down by at least 4.2, so the first stands at 15.4 or lower. A line of size 9
  // would ask for just 3.87 and gets 4.2, one of size 12 gets 5.16.
  let y = 11.2
  for (const line of sizedLines(stored, letterheadLine, { scale: 0.9, usual: 10, last: 12, longest: 35 })) {
    // A larger line needs its room above it.
    y = text(doc, line.text, MIDDLE, y + Math.max(4.2, line.size * 0.43), { ...between, ...line })
  }
  y += 4.6
  // An unknown value gives an empty string, which `filter(Boolean)` removes below, so no label
  // stands alone and no separator is left over.
  const labelled = (label: string, value?: string) => known(value) && `${label}: ${value}`
  const place = [known(sekolah.alamat), labelled('Telp', sekolah.telepon)].filter(Boolean).join(' | ')
  const online = [labelled('Website', sekolah.website), labelled('Email', sekolah.email)].filter(Boolean).join(' | ')
  // A line with nothing to say takes no room.
  if (place) y = text(doc, place, MIDDLE, y, { ...between, size: 8 }) + 3.8
  if (online) y = text(doc, online, MIDDLE, y, { ...between, size: 7.5 }) + 3.5
  // The logos end at 38, so even a short letterhead has its rule at 40. A longer one pushes it
  // down.
  const rule = Math.max(40, y - 2)
  doc.setDrawColor(0).setLineWidth(0.8).line(20, rule, 277, rule)
  doc.setLineWidth(0.2).line(20, rule + 0.8, 277, rule + 0.8)
  return rule
}

/** A long value goes on below and pushes the rest down. Returns where the next row stands. */
function fact(doc: PdfDocument, y: number, label: string, value: string, { bold = false, x = 35 } = {}) {
  text(doc, label, x, y)
  // The colon stands at 85 unless the label reaches that far: from x 35, a label wider than 49
  // pushes it to the right. The width is measured after drawing, as it depends on the font that is
  // set.
  text(doc, ':', Math.max(85, x + doc.getTextWidth(label) + 1), y)
  // 88 plus 189 is 277, the right end of the letterhead's rules.
  return text(doc, value, 88, y, { bold, width: 189 }) + 5.2
}

export function drawPklCertificatePage(doc: PdfDocument, data: PklCertificateData, images: CertificateImages = {}) {
  const { siswa, mitra, sekolah } = data
  // With the rule at 40 the title stands at 51, the number at 56.5 and the opening sentence at 66.
  let y = drawLetterhead(doc, data, images) + 11
  underlined(doc, 'SERTIFIKAT PRAKTIK KERJA LAPANGAN', MIDDLE, y, { ...centred, size: 13 })
  text(doc, `Nomor : ${orDash(data.nomor_sertifikat)}`, MIDDLE, y + 5.5, { ...centred, size: 9 })
  // Matches this spelling in capitals; any other name is printed unchanged.
  const school = schoolName(data).replace('SEKOLAH MENENGAH KEJURUAN', 'Sekolah Menengah Kejuruan (SMK)')
  y = text(doc, `Kepala ${school} menerangkan bahwa :`, 20, y + 15, { width: 257 }) + 7
  y = fact(doc, y, 'Nama', siswa.nama_siswa.toUpperCase(), { bold: true })
  y = fact(doc, y, 'Tempat, Tanggal Lahir', formatTtl(siswa.tempat_lahir, siswa.tanggal_lahir))
  y = fact(doc, y, 'Nomor Induk Siswa', orDash(siswa.nis))
  y = fact(doc, y, 'Program Keahlian', orDash(siswa.program_keahlian))
  y = fact(doc, y, 'Konsentrasi Keahlian', orDash(siswa.konsentrasi_keahlian))
  y = fact(doc, y + 1, 'Telah melaksanakan Praktik Kerja Lapangan di', '', { x: 20 })
  y = fact(doc, y, 'Nama Perusahaan/Instansi', mitra.nama.toUpperCase(), { bold: true })
  y = fact(doc, y, 'Alamat', `(${orDash(mitra.alamat)})`) + 2.8

  let x = 20
  // Drawn piece by piece because one line mixes two weights: the odd places, hours and result, are
  // bold. A missing or zero `durasi_jp` is printed as 792.
  const result = ['dan telah memenuhi', `  ${data.durasi_jp || 792} Jam Pelajaran (JP)`, '  dengan hasil']
  for (const [place, piece] of [...result, `  ${certificateResult(data)}`].entries()) {
    text(doc, piece, x, y, { bold: place % 2 === 1 })
    // Measured right after drawing, since a bold piece is wider than the same text in normal
    // weight.
    x += doc.getTextWidth(pdfText(piece))
  }
  // Ends the running text. The photo starts 17.2 below `y`, but not beyond 162 unless the minimum
  // gap of 9 asks for it: `y` 140 gives 157.2, 150 gives 162 and 155 gives 164.
  text(doc, 'Sertifikat ini merupakan bagian yang tidak terpisahkan dari IJAZAH siswa yang bersangkutan.', 20, y + 5.2)

  // Where long texts have taken the room, the gap gives way before the page ends.
  const top = Math.max(y + 9, Math.min(y + 17.2, 162))
  // The student's stored photo is used just when it is a data URL; any other stored value counts
  // as no photo here.
  const photo = images.fotoSiswaBase64 || (siswa.foto?.startsWith('data:') ? siswa.foto : null)
  // The words take the place of a picture that was not drawn, centred in the frame: 35 plus half
  // of 28 is 49.
  if (!image(doc, photo, { x: 35, y: top, width: 28, height: 38 })) text(doc, 'foto\n3x4', 49, top + 18, centred)
  doc.setDrawColor(0).setLineWidth(0.2).rect(35, top, 28, 38)
  const signer = { ...centred, width: 100 }
  text(doc, issueLine(data), 230, top + 4, signer)
  text(doc, 'Kepala sekolah,', 230, top + 9, signer)
  // The name is drawn while the arguments are worked out, and its last line's y places the NIP 4.5
  // below, even if the name wraps.
  text(
    doc,
    nipLine(sekolah.nip_kepala),
    230,
    signerName(doc, sekolah.kepala_sekolah, 230, top + 33, signer) + 4.5,
    signer,
  )
}

/**
 * Fills the last three columns: score, letter and predicate. The check comes first because
 * `Number(null)` is 0, and a missing score would otherwise read as the lowest grade.
 */
const gradeCells = (score: number | null, show: (score: number) => string | undefined) =>
  isFilled(score) ? [show(Number(score)), getPklGradeLetter(score), getPklPredikatLabel(score)] : ['-', '-', '-']

/**
 * A row fills five columns: a heading spans them all, a total spans two and adds three grade
 * cells.
 */
function gradeList(data: PklCertificateData): PdfCell[][] {
  const bold = { fontStyle: 'bold' } as const
  const heading = (content: string) => [{ content, colSpan: 5, styles: { ...bold, halign: 'left' } as const }]
  // Numbered before the list is split, so the first three stand under A and the numbering goes on
  // with 4 under B. The order of `INDUSTRY_COMPONENTS` therefore decides which heading a component
  // falls under.
  const components = INDUSTRY_COMPONENTS.map(({ field, title }, place) => [
    place + 1,
    title,
    ...gradeCells(data.penilaian[field], typedScore),
  ])
  const totals = certificateTotals(data).map(([content, score], place, all): PdfCell[] => {
    const cells = gradeCells(score, scoreText)
    // The last total is taken for the final one, so the order that `certificateTotals` returns
    // matters.
    const isFinal = place === all.length - 1
    // Front and back say the same of the result.
    const shown = isFinal ? cells.with(2, certificateResult(data)) : cells
    const styles = isFinal ? bold : {}
    return [
      { content, colSpan: 2, styles: { ...styles, halign: 'left' } },
      ...shown.map((one) => ({ content: one, styles })),
    ]
  })
  return [
    heading('A. Aspek Teknis (Hard Skill)'),
    ...components.slice(0, 3),
    heading('B. Aspek Sikap Kerja (Soft Skill)'),
    ...components.slice(3),
    ...totals,
  ]
}

export function drawPklCertificateBackPage(
  doc: PdfDocument,
  data: PklCertificateData,
  { showDudiName = true, showPicName = true, picNama, picJabatan }: CertificateBackOptions = {},
) {
  const { siswa, mitra, pembimbing } = data
  underlined(doc, 'DAFTAR NILAI PRAKTIK KERJA LAPANGAN', MIDDLE, 18, { ...centred, size: 13 })
  const row = { x: 20 }
  let y = fact(doc, 27, 'Nama / NIS', `${siswa.nama_siswa.toUpperCase()} / ${orDash(siswa.nis)}`, {
    ...row,
    bold: true,
  })
  y = fact(doc, y, 'Konsentrasi Keahlian', orDash(siswa.konsentrasi_keahlian), row)
  if (showDudiName) y = fact(doc, y, 'Tempat PKL', mitra.nama, row)
  y = fact(doc, y, 'Instruktur', orDash(mitra.instruktur_nama), row)
  // The fixed columns take 118 of the 257 between the margins, which leaves 139 for the titles.
  // Legend and signatures are placed from `endY`, so they move with the table's length.
  const { endY } = table(doc, {
    startY: y - 1,
    margin: { left: 20, right: 20 },
    head: [['No', 'Komponen Penilaian', 'Nilai', 'Huruf', 'Predikat']],
    body: gradeList(data),
    styles: { ...blackGrid, fontSize: 9, cellPadding: 1.3, halign: 'center' },
    headStyles: greyHead,
    columnStyles: {
      0: { cellWidth: 12 },
      1: { halign: 'left' },
      2: { cellWidth: 28 },
      3: { cellWidth: 28 },
      4: { cellWidth: 50 },
    },
  })
  const scale =
    'A: 90-100 (Amat Baik)   B: 80-89 (Baik)   C: 70-79 (Cukup Baik)   D: 60-69 (Kurang Baik)   E: di bawah 60 (Sangat Kurang)'
  text(doc, scale, 20, endY + 4.5, { size: 7.5 })

  const top = endY + 12
  const signer = { ...centred, width: 105 }
  text(doc, 'Guru Pembimbing,', 70, top + 5, signer)
  text(doc, nipLine(pembimbing.nip), 70, signerName(doc, pembimbing.nama, 70, top + 32, signer) + 4.5, signer)
  text(doc, issueLine(data), 225, top, signer)
  // A position passed in the options goes before the partner's stored one.
  const position = picJabatan || mitra.penanggung_jawab_jabatan || 'Pimpinan Perusahaan'
  text(doc, showDudiName ? `${position}\n${mitra.nama},` : `${position},`, 225, top + 5, signer)
  // A hidden name is passed on as an empty string, for which `signerName` draws dots to write on.
  signerName(doc, showPicName ? picNama || mitra.penanggung_jawab_nama : '', 225, top + 32, signer)
}
