/*
 * Draws a page for print types that have a title and a module here but no layout of their own.
 * From the given y it goes down through the title, a coloured notice, a sample table and the
 * signature of the school's head. The signature hangs on the y at which the table ends, so the
 * table has to be drawn before it.
 */
import { signingPlaceAndDate } from '@/print/pdf/headings'
import type { Principal } from '@/print/pdf/principal'
import type { PrincipalSources } from '@/print/pdf/request'
import { pageSize, signerForms, signers, table, text, type PdfDocument } from '@/print/pdf/writer'

/** Documents that are announced but can't be printed yet. */
export const placeholders: Record<string, { title: string; module: string }> = {
  leger: { title: 'Leger Nilai', module: 'Kurikulum' },
  kkm: { title: 'Kriteria Ketercapaian Tujuan Pembelajaran', module: 'Kurikulum' },
  rpp: { title: 'RPP / Modul Ajar', module: 'Kurikulum' },
  osis_sk: { title: 'Surat Keputusan Kepengurusan OSIS', module: 'Kesiswaan' },
  attendance_recap_semester: { title: 'Rekapitulasi Kehadiran Semester', module: 'Presensi' },
  bk_case_recap: { title: 'Rekapitulasi Kasus Bimbingan Konseling', module: 'Bimbingan Konseling' },
  stock_card: { title: 'Kartu Stok Barang', module: 'Sarana Prasarana' },
}

export function drawPlaceholder(
  doc: PdfDocument,
  printType: string,
  y: number,
  { sekolah, tenantInfo }: PrincipalSources,
  principal: Principal,
) {
  // A type that isn't listed gets an empty title and module, so the page is still drawn.
  const { title = '', module = '' } = placeholders[printType] ?? {}
  const { width } = pageSize(doc)
  const centred = { align: 'center' } as const
  text(doc, title.toUpperCase(), width / 2, y + 12, { ...centred, size: 12, bold: true })

  // The box reaches from y + 22 to y + 46 and is painted before its text, because a fill drawn
  // later would cover the words.
  doc.setFillColor(254, 243, 199).setDrawColor(245, 158, 11).setLineWidth(0.3)
  doc.rect(20, y + 22, width - 40, 24, 'FD')
  const notice = 'FITUR SEGERA HADIR (COMING SOON)'
  text(doc, notice, width / 2, y + 28, { ...centred, size: 9, bold: true, color: [180, 83, 9] })
  const lines = [
    `Dokumen modul ${module} ini belum dapat dicetak dari sistem.`,
    'Isi di bawah ini hanya contoh tata letak dan tidak berlaku sebagai dokumen resmi.',
  ]
  // The two lines land on y + 34 and y + 39, inside the box.
  lines.forEach((line, index) =>
    text(doc, line, width / 2, y + 34 + index * 5, { ...centred, size: 8, color: [120, 113, 108] }),
  )

  text(doc, 'CONTOH PREVIEW DOKUMEN:', 20, y + 54, { size: 8, bold: true })
  const columns = ['A', 'B', 'C', 'D']
  const { endY } = table(doc, {
    startY: y + 58,
    margin: { left: 20, right: 20 },
    head: [columns.map((column) => `KOLOM ${column}`)],
    body: [1, 2, 3, 4].map((row) => columns.map((column) => `Data Contoh ${row}-${column}`)),
    styles: { fontSize: 8, cellPadding: 3, halign: 'center' },
    headStyles: { textColor: [100, 116, 139] },
  })
  // The principal is spread last, so a field there wins over one of the same name above.
  const head = {
    x: width - 65,
    above: signingPlaceAndDate({ sekolah, tenantInfo }),
    role: 'Kepala Sekolah,',
    ...principal,
  }
  signers(doc, endY + 12, signerForms.tall, [head])
}
