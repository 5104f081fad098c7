/*
 * Draws the diploma register as a landscape PDF and returns it as a blob. The drawing runs from
 * top to bottom: letterhead, title, totals, the table of graduates, then the signatures. Each step
 * starts from the height at which the one before it ended, so their order cannot change. The texts
 * and column shares are exported because the register on screen uses them too.
 */
import { formatTenantDateTime } from '@/core/dates'
import type { useLetterhead } from '@/print/letterhead/useLetterhead'
import { signingCity } from '@/print/pdf/headings'
import { drawPdfKopSurat } from '@/print/pdf/letterhead'
import { openPdf, pageSize, signerForms, signers, table, text } from '@/print/pdf/writer'

import { isCollected, shortDate, studentNumbers, type BukuEkspedisiRecord } from './rules'

/** What the register says both on its sheet and in its PDF. */
export const expeditionTexts = {
  title: 'BUKU REGISTER EKSPEDISI PENYERAHAN IJAZAH & SERTIFIKAT',
  allYears: 'Semua Tahun Kelulusan',
  empty: 'Belum ada data ekspedisi penyerahan ijazah yang tercatat.',
  footer: 'Buku Register Ekspedisi Ijazah - Instrumen Standar Akreditasi BAN-PDM / Kemendikbudristek',
  keeper: { roleTitle: 'Pengelola Ijazah,\nKoordinator Tata Usaha,', personName: '.'.repeat(42) },
}

/** Each column's share of the width, in percent. */
export const expeditionShares = {
  No: 3,
  'Nama Peserta Didik': 18,
  'NIS / NISN': 11,
  Kelas: 8,
  'No. Seri Ijazah Asli': 15,
  'Tgl Ambil': 8,
  'Penerima / Hubungan': 16,
  Status: 9,
  Paraf: 8,
}

/** Drawn, not captured: a year's graduates fill twenty pages, whose pictures take over a minute. */
export async function drawExpeditionPdf(
  { entries, rekap, penandatangan: signer }: BukuEkspedisiRecord,
  year: string | undefined,
  { sekolah, letterhead, logos }: Pick<ReturnType<typeof useLetterhead>, 'sekolah' | 'letterhead' | 'logos'>,
) {
  const { title, allYears, empty, footer, keeper } = expeditionTexts
  const doc = (await openPdf('landscape')).setFont('times')
  const { width } = pageSize(doc)
  // From here `y` holds the lower edge of what has been drawn; each later block adds its own gap
  // to it.
  let y = drawPdfKopSurat(doc, width, sekolah, letterhead, logos.logoDaerahBase64, logos.logoSekolahBase64, true)
  y = text(doc, title, width / 2, y + 5, { align: 'center', bold: true, size: 12 })
  y = text(doc, `Tahun Pelajaran / Kelulusan: ${year || allYears}`, width / 2, y + 5, { align: 'center' })
  const styles = { fontSize: 8.5, halign: 'center', valign: 'middle', cellPadding: 1 } as const
  const figures = [
    `Total Ijazah Terbit : ${rekap.total_lulusan} Blangko`,
    `Sudah Diserahkan (BAST) : ${rekap.total_sudah_diambil} Ijazah`,
    `Sisa di Brankas Sekolah : ${rekap.total_di_brankas} Ijazah`,
  ]
  y = table(doc, { startY: y + 3, body: [figures], styles: { ...styles, fontStyle: 'bold' } }).endY

  // Values and keys of `expeditionShares` come in the same order, so the widths below match the
  // headings.
  const shares = Object.values(expeditionShares)
  // The shares add up to 96, not 100, so each is divided by their real sum to fill the width
  // between the margins. On a page 297 wide, the name column gets 267 × 18 / 96, about 50.
  const whole = shares.reduce((sum, share) => sum + share)
  // Each row needs nine cells in the order of `expeditionShares`: six stand here, and three come
  // from the spread, which depends on whether the diploma was collected. A new column needs a
  // change in both places.
  const rows = entries.map((entry, place) => [
    place + 1,
    { content: entry.nama_siswa, styles: { halign: 'left' as const } },
    studentNumbers(entry),
    entry.kelas,
    entry.nomor_seri_ijazah || '-',
    shortDate(entry.tanggal_ambil),
    ...(isCollected(entry)
      ? [`${entry.penerima_nama ?? ''}\n(${entry.penerima_hubungan || 'Siswa'})`, 'SUDAH', '✓']
      : ['Belum diambil', 'BRANKAS', '-']),
  ])
  const { endY } = table(doc, {
    startY: y + 3,
    head: [Object.keys(expeditionShares)],
    body: rows.length ? rows : [[{ content: empty, colSpan: shares.length }]],
    styles,
    columnStyles: Object.fromEntries(shares.map((share, n) => [n, { cellWidth: ((width - 30) * share) / whole }])),
  })
  // The signatures start 12 below the table, so at 150 they begin at 162. From 158 on they move to
  // a new page and start at 25, which keeps the block in one piece.
  const hasRoom = endY < 158
  if (!hasRoom) doc.addPage()
  signers(doc, hasRoom ? endY + 12 : 25, signerForms.tall, [
    { x: 70, role: keeper.roleTitle, name: keeper.personName, isPlain: true },
    {
      x: width - 70,
      above: `${signingCity(signer)}, ${formatTenantDateTime(new Date())}`,
      role: 'Kepala Sekolah,',
      name: signer.nama_kepala_sekolah,
      number: signer.nip_kepala_sekolah && `NIP. ${signer.nip_kepala_sekolah}`,
    },
  ])
  // Runs last, because the signatures may have added a page and the footer belongs on every one.
  // Pages count from 1.
  for (let page = 1; page <= doc.getNumberOfPages(); page++) {
    text(doc.setPage(page), footer, 15, 204, { size: 7, color: 110 })
  }
  return doc.output('blob')
}
