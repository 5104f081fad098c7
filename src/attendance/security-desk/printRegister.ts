/*
 * Builds a guest book as one HTML page and hands it to the browser's print dialog.
 * printGateAccessRegister opens an empty window and writes into it the text that registerDocument
 * returns; the page then calls print() from its own onload. registerDocument opens no window
 * itself, so its result can be examined as a plain string. The columns list decides heads, cell
 * texts and their order, and both heads and cells go through asText on their way into the markup.
 */
import toast from 'react-hot-toast'

import { formatJam, formatTanggal } from '@/core/dates'
import { noPaper } from '@/core/phone'
import { getTenantNow } from '@/core/time'
import { formatTanggalJamZona } from '@/core/zoned'

import { momentOf, type GateAccessLog } from './rules'

export type Register = { book: string; startDate: string; endDate: string; rows: GateAccessLog[] }

/** Prints a guest book from a window of its own. */
export function printGateAccessRegister(register: Register) {
  const sheet = window.open('', '_blank')
  // A blocked pop-up yields null, and returning here keeps the write below from failing on it.
  if (!sheet) return void toast.error(noPaper('Gagal membuka jendela cetak. Pastikan pop-up diizinkan.'))
  sheet.document.write(registerDocument(register))
  // Closing ends the parsing of the written page. Without it the load event would not fire, and
  // the print dialog hangs on that event.
  sheet.document.close()
}

/**
 * One pass over the text, so the ampersand of a new reference is not escaped again: "<b>" becomes
 * "&#60;b&#62;".
 */
const asText = (value: string) => value.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

const titles: Record<string, string> = {
  KHUSUS: 'BUKU TAMU KHUSUS (KEDINASAN / SUPERVISI SEKOLAH)',
  UMUM: 'BUKU TAMU UMUM & REGISTER PENGUNJUNG SEKOLAH',
}

const numeric = { day: 'numeric', month: 'numeric' } as const

type Column = { head: string; width?: number; look?: string; text: (row: GateAccessLog, place: number) => string }

/**
 * Order here is order on paper. A text function returns plain text, never markup, because
 * registerDocument escapes its result; look must be a class that the style sheet below defines.
 */
const columns: Column[] = [
  { head: 'No', width: 30, look: 'centre', text: (_, place) => String(place + 1) },
  {
    head: 'Hari / Tanggal',
    width: 110,
    look: 'line',
    text: (row) => `${formatTanggal(momentOf(row), numeric)} ${formatJam(momentOf(row))}`,
  },
  { head: 'Nama Lengkap & Gelar', look: 'bold', text: (row) => row.nama_tamu || row.nama_snapshot || '-' },
  { head: 'Instansi / Asal', text: (row) => row.instansi_tamu || row.kelas_snapshot || '-' },
  {
    head: 'Jabatan',
    // An empty jabatan_tamu falls back to the kind of person, so a TAMU without an office prints
    // as "TAMU".
    text: (row) => row.jabatan_tamu || (row.tipe_orang === 'ORANG_TUA' ? 'Orang Tua Murid' : (row.tipe_orang ?? '-')),
  },
  { head: 'Pejabat Dituju', text: (row) => row.pejabat_dituju || 'Pihak Sekolah' },
  { head: 'Keperluan Kunjungan', text: (row) => row.keperluan_tamu || row.alasan_non_sekolah || '-' },
  { head: 'No. Surat Tugas', text: (row) => row.nomor_surat_tugas || '-' },
  { head: 'Pesan & Saran Pembinaan', look: 'italic', text: (row) => row.pesan_kesan || '-' },
  {
    head: 'Arah / Pos',
    look: 'centre',
    // Every value but TATA_USAHA, a missing one included, prints as the gate: "MASUK (Gerbang)".
    text: (row) => `${row.arah ?? '-'} ${row.titik_pencatat === 'TATA_USAHA' ? '(TU)' : '(Gerbang)'}`,
  },
]

const style = `
  @page { size: landscape; margin: 15mm }
  body { margin: 0; padding: 20px; font: 11px Arial, sans-serif; color: #000 }
  header { text-align: center; border-bottom: 2px solid #000; padding-bottom: 10px }
  h1 { margin: 0; font-size: 16px; text-transform: uppercase }
  p { margin: 4px 0 }
  .apart { display: flex; justify-content: space-between; margin: 10px 0 }
  table { width: 100%; border-collapse: collapse; font-size: 10.5px }
  th, td { border: 1px solid #333; padding: 6px 8px; overflow-wrap: break-word }
  th { background: #e5e5e5; font-size: 10px; print-color-adjust: exact }
  tr, footer { break-inside: avoid }
  .centre { text-align: center } .line { white-space: nowrap } .bold { font-weight: bold } .italic { font-style: italic }
  footer.apart { margin: 30px 40px 0 }
  footer > div { width: 220px; text-align: center }`

/**
 * Only office is escaped, since one of its values holds an ampersand. first and number enter the
 * markup as they are, so pass constants there.
 */
const signer = (first: string, office: string, number: string) =>
  `<div><p>${first}</p><p>${asText(office)}</p><div style="height: 60px"></div><p>( ${'.'.repeat(50)} )</p><p>${number}</p></div>`

export function registerDocument({ book, startDate, endDate, ...register }: Register) {
  // Who has registered online, but has not come, was no visitor.
  const rows = register.rows.filter(({ arah }) => arah !== null)
  // A book without a title of its own gets the general one.
  const title = asText(titles[book] ?? 'REKAPITULASI LOG AKSES & BUKU TAMU GERBANG SEKOLAH')
  const heads = columns.map(({ head, width }) => `<th${width ? ` style="width: ${width}px"` : ''}>${asText(head)}</th>`)
  // place counts the filtered rows, so the numbers have no gaps: of three rows with the second
  // still awaited, the others print as 1 and 2.
  const lines = rows.map((row, place) =>
    columns.map(({ look = '', text }) => `<td class="${look}">${asText(text(row, place))}</td>`).join(''),
  )
  // The span follows the list, so a new column needs no change here.
  const none = `<td colspan="${columns.length}" class="centre">Tidak ada data kunjungan pada periode ini.</td>`
  const office = book === 'KHUSUS' ? 'Tata Usaha / Front Office' : 'Tata Usaha & Keamanan Gerbang'
  return `<!doctype html>
<html lang="id">
<head><meta charset="utf-8"><title>${title}</title><style>${style}</style></head>
<body onload="print()">
  <header>
    <h1>${title}</h1>
    <p>DOKUMEN REGISTER BUKU TAMU &amp; AKREDITASI SEKOLAH</p>
    <p>Periode: ${formatTanggal(startDate, numeric)} s/d ${formatTanggal(endDate, numeric)}</p>
  </header>
  <div class="apart">
    <span>Dicetak pada: ${formatTanggalJamZona(getTenantNow(), numeric)}</span>
    <span>Total Catatan: ${rows.length} Kunjungan</span>
  </div>
  <table>
    <thead><tr>${heads.join('')}</tr></thead>
    <tbody>${(lines.length ? lines : [none]).map((cells) => `<tr>${cells}</tr>`).join('')}</tbody>
  </table>
  <footer class="apart">
    ${signer('Mengetahui,', 'Kepala Sekolah', 'NIP. ..........................................')}
    ${signer('Petugas Pencatat,', office, 'NIP/NUPTK. .............................')}
  </footer>
</body>
</html>`
}
