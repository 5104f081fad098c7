/*
 * Prints what one room holds as a table of five columns under the shared heading for class
 * documents. The room is found among the classes by the selected id, and the rows come from the
 * request's assets or, when that list is missing or empty, from the samples. The result is the y
 * below the table plus the usual gap.
 */
import { drawClassDocumentHeading } from '@/print/pdf/headings'
import type { DrawDocument, PdfAsset } from '@/print/pdf/request'
import { table, tableGap } from '@/print/pdf/writer'

const samples: PdfAsset[] = [
  { nama: 'CONTOH KOMPUTER', jumlah: 20, kondisi: 'BAIK' },
  { nama: 'CONTOH MONITOR', jumlah: 20, kondisi: 'BAIK' },
  { nama: 'CONTOH MEJA KOMPUTER', jumlah: 20, kondisi: 'BAIK' },
  { nama: 'CONTOH KURSI', jumlah: 4, kondisi: 'RUSAK' },
  { nama: 'CONTOH PROYEKTOR', jumlah: 1, kondisi: 'BAIK' },
].map((asset, index) => ({ ...asset, kode: `INV-LAB1-00${index + 1}` }))

/** Lists what stands in one room; rooms are chosen where other documents have classes. */
export const renderSarprasDocument: DrawDocument = (doc, { filterData, selectedClassId, checklistData }, y, width) => {
  const room = filterData.classes?.find(({ id }) => String(id) === selectedClassId)
  const title = 'DAFTAR INVENTARIS BARANG & ASET RUANGAN'
  const assets = filterData.assets?.length ? filterData.assets : samples
  return (
    table(doc, {
      startY: drawClassDocumentHeading(doc, title, room, y, width, checklistData),
      head: [['KODE BARANG', 'NAMA BARANG ASET', 'JUMLAH', 'KONDISI BAIK', 'KONDISI RUSAK']],
      body: assets.map(({ kode, nama, jumlah, rusak, kondisi }) => {
        const count = Number(jumlah ?? 0)
        // An asset marked BAIK may still have broken units: jumlah 20 with rusak 3 gives 17 good
        // and 3 broken. One marked RUSAK counts as broken in full, and with another or no
        // condition both columns show 0.
        const broken = { BAIK: rusak ?? 0, RUSAK: count }[kondisi ?? ''] ?? 0
        const good = kondisi === 'BAIK' ? count - broken : 0
        return [kode || '-', nama || '-', ...[count, good, broken].map((units) => `${units} Unit`)]
      }),
      styles: { fontSize: 9, cellPadding: 3.5 },
      columnStyles: Object.fromEntries([2, 3, 4].map((column) => [column, { halign: 'center', cellWidth: 27 }])),
    }).endY + tableGap
  )
}
