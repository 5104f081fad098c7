/*
 * Draws one student's record as a PDF and returns it as a blob together with a file name.
 * recordPages decides which sections belong on which page; the loop writes them from top to
 * bottom, and the vertical position travels in y from one drawing call to the next. The signature
 * block follows the last section, and the footers come at the very end, once the number of pages
 * is settled.
 */
import type { usePrintHeaderData } from '@/print/letterhead/usePrintHeaderData'
import { drawPdfKopSurat } from '@/print/pdf/letterhead'
import { openPdf, signerForms, signers, table, text } from '@/print/pdf/writer'
import { sanitizePdfFileName } from '@/print/preview/fileName'
import { signerNumber, type SignerBlock } from '@/print/signers/rules'

import { recordPages } from './recordPages'
import type { BukuIndukRecord, Value } from './rules'

type Signing = { waliKelas: SignerBlock; kepsek: SignerBlock; placeAndDate: string }

/**
 * A zero is printed as "0"; null, undefined and the empty string become "-".
 */
const shown = (value: Value) => String(value ?? '') || '-'
const margin = { top: 18, left: 15, right: 15, bottom: 18 }

export async function generateBukuIndukPdf(
  record: BukuIndukRecord,
  head: ReturnType<typeof usePrintHeaderData>,
  signing: Signing,
) {
  const doc = (await openPdf()).setFont('times')
  let y = 0
  // Reads and moves the shared y. At y = 260 a height of 16 gives 276 and stays on the page, while
  // 22 gives 282, so a page is added and writing goes on at 20. Such a page gets no letterhead.
  const makeRoom = (height: number) => {
    if (y + height < 279) return
    doc.addPage()
    y = 20
  }
  for (const [place, sections] of recordPages(record, head.rawSekolah?.jenjang).entries()) {
    // The first place uses the page the document already has.
    if (place) doc.addPage()
    y = drawPdfKopSurat(doc, 210, head.rawSekolah, head.tenantInfo, head.logoDaerahBase64, head.logoSekolahBase64, true)
    y =
      text(doc.setFont('times'), 'BUKU INDUK PESERTA DIDIK', 105, y + 5, { size: 12, bold: true, align: 'center' }) + 2
    for (const { title, blocks } of sections) {
      makeRoom(22)
      y = text(doc, title, 15, y + 6, { size: 11, bold: true }) + 1.5
      for (const { heading, facts, list, note } of blocks) {
        makeRoom(16)
        if (heading) y = text(doc, heading, 15, y + 4, { bold: true }) + 1
        if (note) y = text(doc, note, 15, y + 3.5)
        if (list)
          y = table(doc, {
            startY: y,
            margin,
            head: [list.head],
            body: list.body.map((cells) => cells.map(shown)),
            styles: { fontSize: 8.5, cellPadding: [0.3, 1.5] },
            columnStyles: { 0: { cellWidth: 10 } },
          }).endY
        // Starts from the y the list left behind, so a block with both gets its facts underneath.
        if (facts)
          y = table(doc, {
            startY: y,
            margin,
            theme: 'plain',
            body: Object.entries(facts).map(([label, value]) => [label, `: ${shown(value)}`]),
            styles: { fontSize: 10, cellPadding: [0.4, 0], lineWidth: 0 },
            columnStyles: { 0: { cellWidth: 55 } },
          }).endY
      }
    }
  }
  makeRoom(40)
  // A signer without a name gets forty dots to write on.
  const column = ({ roleTitle = '', personName, nip }: SignerBlock) => ({
    role: roleTitle,
    name: personName || '.'.repeat(40),
    number: signerNumber(nip),
  })
  signers(doc, y + 12, signerForms.tall, [
    { x: 55, ...column(signing.waliKelas) },
    { x: 155, above: signing.placeAndDate, ...column(signing.kepsek) },
  ])
  const total = doc.getNumberOfPages()
  for (let page = 1; page <= total; page += 1)
    text(doc.setPage(page), `Buku Induk Siswa — Halaman ${page} dari ${total}`, 15, 289, { size: 8, color: 100 })
  return { blob: doc.output('blob'), fileName: sanitizePdfFileName(`Buku Induk ${record.nama_siswa ?? ''}`) }
}
