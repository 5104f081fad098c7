/*
 * Draws the two pages of a student's internship report card into a PDF document that the caller
 * owns. Positions run downwards: each block starts from the y that the one above returned, so a
 * change of height moves what follows. Both pages open with the same student rows; the first goes
 * on to objectives, note and supervisor's signature, the second to absences and the other
 * signatures. The second page is added after whatever is already in the document, so the first
 * must be drawn before it.
 */
import { getTenantToday } from '@/core/time'
import { pklObjectivesOf } from '@/grades/pkl/rules'
import { letterheadDefaults } from '@/print/letterhead/rules'
import { signingCity } from '@/print/pdf/headings'
import { pdfText, table, text, type PdfCell, type PdfDocument } from '@/print/pdf/writer'
import { cleanSignerNip } from '@/print/signers/rules'

import { blackGrid, DOTS, greyHead, nipLine, orDash, signerName, underlined } from './drawing'
import { formatPklDate, type PklReportCardData } from './records'

const LEFT = 16
const small = { size: 8.5 }

/**
 * `beside` is a second text on the same row, further right, as with the end date next to the start
 * date.
 */
type Fact = [label: string, value: string | null | undefined, beside?: string]

/** Returns the y below them. */
function facts(doc: PdfDocument, top: number, rows: Fact[]) {
  return rows.reduce((y, [label, value, beside], place) => {
    const style = { ...small, bold: place === 0 }
    text(doc, label, LEFT, y, small)
    text(doc, ':', 52, y, style)
    if (beside) text(doc, beside, 115, y, small)
    // The value is drawn last because its returned y, plus 4.5, places the next row. A width of
    // 139 from 54.5 ends at 193.5, just inside the right edge at 194.
    return text(doc, orDash(value), 54.5, y, { ...style, width: 139 }) + 4.5
  }, top)
}

const studentFacts = ({ nama_siswa, nisn, nis, nama_kelas }: PklReportCardData['siswa']): Fact[] => [
  ['Nama Peserta Didik', nama_siswa.toUpperCase()],
  ['NISN', orDash(nisn) === '-' ? nis : nisn],
  ['Kelas', nama_kelas],
]

function objectives(data: PklReportCardData): PdfCell[][] {
  const unwritten = { textColor: [220, 38, 38] as [number, number, number], fontStyle: 'italic' as const }
  return pklObjectivesOf(data).map(({ title, score, description }, place) => {
    // Only the third objective can turn red and italic: when it has a score but `deskripsi_tp` is
    // blank. With the score '-' it stays plain.
    const isUnwritten = place === 2 && score !== '-' && !data.pkl.deskripsi_tp.trim()
    return [title, score, { content: description, styles: isUnwritten ? unwritten : {} }]
  })
}

export function drawRaporPklFirstPage(doc: PdfDocument, data: PklReportCardData, isOnNewPage = false) {
  const { siswa, pkl, sekolah } = data
  // Without the flag it draws on the document's current page, which suits a new document that
  // already has one.
  if (isOnNewPage) doc.addPage('a4', 'portrait')
  const heading = { size: 11, bold: true, align: 'center', width: 178 } as const
  const school = orDash(sekolah.nama) === '-' ? letterheadDefaults.name : sekolah.nama
  let y = text(doc, school.toUpperCase(), 105, 18, heading) + 5
  text(doc, `TAHUN AJARAN ${orDash(data.tahun_pelajaran).toUpperCase()}`, 105, y, heading)
  y = facts(doc, y + 10, [
    ...studentFacts(siswa),
    ['Program Keahlian', siswa.program_keahlian],
    ['Konsentrasi Keahlian', siswa.konsentrasi_keahlian],
    ['Tempat PKL', pkl.mitra_nama.toUpperCase()],
    [
      'Tanggal PKL',
      `Mulai  :   ${formatPklDate(pkl.tanggal_mulai)}`,
      `Selesai  :   ${formatPklDate(pkl.tanggal_selesai)}`,
    ],
    ['Nama Instruktur', pkl.instruktur_nama],
    ['Nama Pembimbing', pkl.pembimbing_nama],
  ])
  // The columns add up to 55 + 14 + 109 = 178, the width of the note box below, so their edges
  // line up.
  const { endY } = table(doc, {
    startY: y + 3,
    margin: LEFT,
    head: [['Tujuan Pembelajaran', 'Skor', 'Deskripsi']],
    body: objectives(data),
    styles: { ...blackGrid, fontSize: 8, cellPadding: 2.8 },
    headStyles: greyHead,
    columnStyles: {
      0: { cellWidth: 55 },
      1: { cellWidth: 14, halign: 'center', fontStyle: 'bold' },
      2: { cellWidth: 109 },
    },
  })
  y = endY + 4
  // A very long objective leaves no room for the note and the signature.
  if (y > 230) {
    // The supervisor's NIP comes at least 55.5 below this y, so from 230 it stands at 285.5 on a
    // page 297 high.
    doc.addPage('a4', 'portrait')
    y = 18
  }
  doc.setDrawColor(0).setLineWidth(0.3).rect(LEFT, y, 178, 15)
  text(doc, 'Catatan :', LEFT + 2, y + 4.5, { ...small, bold: true })
  // Lines are measured in the current font, so the bold of the label is switched off before
  // splitting. The width of 174 leaves 2 on either side of the box.
  const note: string[] = doc
    .setFont(doc.getFont().fontName, 'normal')
    .splitTextToSize(pdfText(orDash(pkl.catatan_pkl)), 174)
  // The box has room for two lines; further lines of the note are not printed.
  text(doc, note.slice(0, 2).join('\n'), LEFT + 2, y + 8.8, small)
  text(doc, 'Guru Pembimbing,', LEFT, y + 27, small)
  const end = signerName(doc, pkl.pembimbing_nama, LEFT, y + 51, { ...small, width: 100 })
  text(doc, nipLine(pkl.pembimbing_nip), LEFT, end + 4.5, small)
}

/**
 * Always adds its own page, unlike the first.
 */
export function drawRaporPklSecondPage(doc: PdfDocument, data: PklReportCardData) {
  const { pkl, sekolah, wali_kelas } = data
  doc.addPage('a4', 'portrait')
  const top = facts(doc, 18, [
    ...studentFacts(data.siswa),
    ['Tahun Pelajaran', data.tahun_pelajaran],
    ['Semester', data.semester],
  ])
  const absences = { Sakit: pkl.sakit_pkl, Izin: pkl.izin_pkl, 'Tanpa Keterangan': pkl.alpa_pkl }
  const { endY } = table(doc, {
    startY: top + 4,
    margin: LEFT,
    tableWidth: 67,
    head: [[{ content: 'Ketidakhadiran', colSpan: 3 }]],
    body: Object.entries(absences).map(([label, days]) => [label, ':', days > 0 ? `${days}  hari` : 'hari']),
    styles: { ...blackGrid, fontSize: 8.5 },
    headStyles: greyHead,
    columnStyles: { 0: { cellWidth: 35 }, 1: { cellWidth: 6 }, 2: { cellWidth: 26, halign: 'right' } },
  })
  const right = { ...small, width: 62 }
  // A stored issue date wins over today's.
  const date = data.tanggal_terbit || formatPklDate(getTenantToday())
  let y = text(doc, `${signingCity(sekolah)}, ${date}`, 135, endY + 11, right) + 5
  text(doc, 'Orang Tua/Wali,', LEFT, y, small)
  text(doc, 'Wali Kelas,', 135, y, small)
  text(doc, DOTS, LEFT, y + 19, small)
  // The inner call draws the name first, and the y it returns puts the NIP 4.5 beneath it.
  y = text(doc, nipLine(wali_kelas.nip), 135, signerName(doc, wali_kelas.nama, 135, y + 19, right) + 4.5, small) + 10

  const centred = { ...small, align: 'center', width: 120 } as const
  y = text(doc, 'Mengetahui,\nKepala Sekolah,', 105, y, { ...centred, step: 4.5 }) + 19
  // Without a head's name y stays put, and the NIP is still placed from it, if one remains after
  // cleaning.
  if (sekolah.kepala_sekolah) y = underlined(doc, sekolah.kepala_sekolah, 105, y, centred)
  if (cleanSignerNip(sekolah.nip_kepala)) text(doc, nipLine(sekolah.nip_kepala), 105, y + 4.5, centred)
}
