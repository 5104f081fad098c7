import { formatRupiah } from '@/core/format'
import type { LetterheadInfo } from '@/print/letterhead/rules'
import { drawPdfKopSurat } from '@/print/pdf/letterhead'
import { openPdf, signerForms, signers, table, text } from '@/print/pdf/writer'

import type { Logos } from './minutesPdf'
import { availabilityOf, quantityOf, rabStateOf, summaryOf, sumOf, type UkkRab } from './rules'

export type BudgetSigner = { jabatan: string; nama: string; nip: string }

/** What the budget says, on its sheet and in the drawn PDF. */
export function budgetText(rab: UkkRab) {
  const { alat, bahan, grandTotal } = summaryOf(rab)
  return {
    title: 'RENCANA ANGGARAN BIAYA (RAB) ALAT DAN BAHAN\nUJI KOMPETENSI KEAHLIAN (UKK)',
    facts: Object.entries({
      'Program Keahlian': rab.jurusanNama,
      'Tahun Pelajaran': rab.tahunPelajaran,
      'Judul Penugasan': rab.judulPenugasan,
      'Jumlah Peserta': `${rab.jumlahPeserta} Orang`,
      Status: rabStateOf(rab.statusPengajuan).label,
    }),
    head: ['No', 'Nama dan Spesifikasi', 'Ketersediaan', 'Jumlah', 'Harga Satuan', 'Total'],
    groups: Object.entries({ 'A. Alat': alat, 'B. Bahan': bahan }).map(([name, items]) => ({
      name,
      sum: formatRupiah(sumOf(items)),
      lines: items.map((item, place) => [
        String(place + 1),
        [item.nama_barang, item.spesifikasi, item.keterangan].filter(Boolean).join(', '),
        availabilityOf(item),
        quantityOf(item),
        formatRupiah(item.harga_satuan),
        formatRupiah(item.total_harga),
      ]),
    })),
    total: formatRupiah(grandTotal),
  }
}

type Paper = { rab: UkkRab; letterhead: LetterheadInfo; logos: Logos; placeAndDate: string; signedBy: BudgetSigner[] }

export async function buildUkkRabPdf({ rab, letterhead, logos, placeAndDate, signedBy }: Paper) {
  const said = budgetText(rab)
  const doc = await openPdf()
  let y = drawPdfKopSurat(doc, 210, null, letterhead, logos.logoDaerahBase64, logos.logoSekolahBase64, true)
  y = text(doc, said.title, 105, y + 6, { size: 11, bold: true, align: 'center', step: 5 }) + 3
  for (const [label, value] of said.facts) {
    text(doc, label, 15, y + 4.5)
    y = text(doc, `: ${value}`, 50, y + 4.5, { width: 145 })
  }
  const sumRow = (label: string, sum: string) => [
    { content: label, colSpan: 5, styles: { fontStyle: 'bold' as const } },
    { content: sum, styles: { fontStyle: 'bold' as const } },
  ]
  const right = { halign: 'right' } as const
  const { endY } = table(doc, {
    startY: y + 4,
    head: [said.head],
    body: [
      ...said.groups.flatMap(({ name, sum, lines }) => [sumRow(name, sum), ...lines]),
      sumRow('Total Anggaran', said.total),
    ],
    styles: { fontSize: 8.5 },
    columnStyles: { 0: { cellWidth: 10 }, 3: right, 4: right, 5: right },
  })
  const columns = signedBy.map(({ jabatan, nama, nip }, place) => ({
    x: 42 + place * 63,
    above: place === signedBy.length - 1 ? placeAndDate : undefined,
    role: `${jabatan},`,
    name: nama,
    number: `NIP. ${nip}`,
  }))
  const isFull = endY > 240
  if (isFull) doc.addPage()
  signers(doc, isFull ? 30 : endY + 14, signerForms.tall, columns)
  return doc
}
