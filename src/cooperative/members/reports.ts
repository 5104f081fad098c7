// The drawn reports: of all members, and of one.
import toast from 'react-hot-toast'

import { infoBox, inks, openCoopReport, reportTable, signedTable } from '@/cooperative/papers/drawnReport'
import { formatCoopDocDate } from '@/cooperative/rules'
import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { openFile } from '@/core/files'
import { logger } from '@/core/logger'
import { rememberedSystemConfig } from '@/core/systemConfig'
import { getTenantToday } from '@/core/time'
import { text, type PdfTable, type TextStyle } from '@/print/pdf/writer'

import { printedAt, recapOf } from './recap'
import { fileKey, memberClassification, payoutOf, type CoopMember } from './rules'

/**
 * The promise of `drawRecap` is handed over without being awaited, so `openFile` is already called
 * while the report is still being drawn. An error caught here is logged and shown as a toast but
 * not thrown on, so the caller can't tell success from failure.
 */
export async function exportMembersPdf(members: CoopMember[]) {
  try {
    await openFile(drawRecap(members), `Laporan_Keanggotaan_Koperasi_${getTenantToday()}.pdf`)
    toast.success('Laporan keanggotaan berhasil dimuat ke tab baru!')
  } catch (error) {
    logger.error('Error exporting PDF:', error)
    toast.error('Gagal mengekspor data laporan ke PDF.')
  }
}

export async function exportSingleMemberPdf(member: CoopMember) {
  try {
    // `fileKey` replaces what doesn't belong in a file name: a number such as "A/12" becomes
    // "A_12".
    await openFile(drawMember(member), `Laporan_Anggota_${fileKey(member.memberNo)}.pdf`)
    toast.success(`Laporan saldo untuk ${member.name} berhasil dimuat ke tab baru!`)
  } catch (error) {
    logger.error('Error exporting single member PDF:', error)
    toast.error('Gagal mengekspor data laporan anggota ke PDF.')
  }
}

/**
 * The common start of both reports. The title and the time of printing straddle `report.y`, one
 * unit above and three below, so callers place their own content at offsets from `y` that clear
 * them. A missing or empty logo address falls back to the bundled picture.
 */
async function openReport(orientation: 'portrait' | 'landscape', title: string) {
  const report = await openCoopReport(orientation, rememberedSystemConfig()?.logo_url || '/logo.png')
  text(report.doc, title, 15, report.y - 1, { size: 11, bold: true, color: inks.text })
  text(report.doc, printedAt(), 15, report.y + 3, { size: 8, italic: true, color: inks.faint })
  return report
}

const totals: PdfTable['styles'] = { fontStyle: 'bold', fillColor: [238, 242, 246], textColor: inks.deep }
const kinds = ['Simpanan Pokok', 'Simpanan Wajib', 'Simpanan Sukarela', 'Simpanan Lainnya']

/**
 * Draws from top to bottom: counts on the left and sums on the right, the table beneath them, then
 * the signatures, placed from where the table ended.
 */
async function drawRecap(members: CoopMember[]) {
  const report = await openReport('landscape', 'LAPORAN REKAPITULASI KEANGGOTAAN & SALDO TABUNGAN')
  const { doc, y } = report
  const { rows, counts, sums } = recapOf(members)
  // Lines stand 5 apart from `y + 10`, so the fifth is at `y + 30` and just clears the table at `y
  // + 35`. Place 4 equals `kinds.length` and gets the accent colour; only the sums reach it, since
  // there are three counts.
  const figure = (x: number, valueX: number, place: number, label: string, value: string) => {
    text(doc, label, x, y + 10 + place * 5, { size: 8, bold: true, color: inks.label })
    text(doc, `: ${value}`, valueX, y + 10 + place * 5, {
      size: 8,
      bold: true,
      color: place === kinds.length ? inks.accent : inks.text,
    })
  }
  counts.forEach(([label, count], place) => figure(15, 45, place, label, count))
  // `sums` has one entry more than `kinds`: the fifth finds no name and becomes "Total Simpanan
  // Terkumpul".
  sums.forEach((sum, place) =>
    figure(140, 185, place, `Total ${kinds[place] ?? 'Simpanan Terkumpul'}`, formatRupiahRounded(sum)),
  )
  // The fixed widths add up to 227 (97 for the small columns, 5 × 26 for the amounts), and the
  // name column, which has none, takes the rest. Body rows and the totals row must both keep to
  // these 11 columns.
  const end = signedTable(doc, {
    startY: y + 35,
    // The amounts leave the names what they can: in 20 mm most of them would be torn apart.
    columns: [
      ['No', 'center', 10],
      ['No. Anggota', 'center', 21],
      ['Nama Anggota', 'left'],
      ['Klasifikasi', 'center', 20],
      ['Status', 'center', 18],
      ...[...kinds, 'Total Simpanan'].map((head): [string, 'right', number] => [head, 'right', 26]),
      ['Bergabung', 'center', 28],
    ],
    body: [
      ...rows.map(({ person, amounts, joined }) => [...person, ...amounts.map(formatRupiahRounded), joined]),
      ['', 'TOTAL AKUMULASI', '', '', '', ...sums.map(formatRupiahRounded), ''],
    ],
    totals,
  })
  drawSignatures(report, end + 12, 200, [59.5, 148.5, 237.5], 25)
  return doc.output('blob')
}

/**
 * Profile facts in two columns, then one row for each kind of savings, then the signatures. The
 * offsets from `y` are fixed, so another fact or a taller box means moving the table as well.
 */
async function drawMember(member: CoopMember) {
  const report = await openReport('portrait', 'LAPORAN SALDO & DATA ANGGOTA KOPERASI')
  const { doc, y } = report
  const drawFacts = (x: number, valueX: number, facts: Record<string, string>) =>
    Object.entries(facts).forEach(([label, value], place) => {
      text(doc, label, x, y + 22 + place * 6, { size: 8.5, color: inks.label })
      text(doc, `: ${value || '-'}`, valueX, y + 22 + place * 6, {
        size: 8.5,
        bold: true,
        color: inks.text,
        width: 55,
        step: 3,
      })
    })
  infoBox(doc, y + 8, 50)
  text(doc, 'PROFIL ANGGOTA', 20, y + 14, { size: 9, bold: true, color: inks.text })
  drawFacts(20, 50, {
    'Nama Lengkap': member.name,
    'No. Anggota': member.memberNo,
    Klasifikasi: memberClassification(member),
    'Tanggal Gabung': formatCoopDocDate(member.createdAt),
  })
  // The address stands last in its column, where further wrapped lines have no fact below them to
  // run into.
  drawFacts(110, 135, { 'Alamat Email': member.email, 'No. Telepon': member.phone, 'Alamat Rumah': member.address })
  const { pokok, wajib, sukarela, other, total } = payoutOf(member)
  // The row for other kinds appears only when its amount isn't zero. The total comes from
  // `payoutOf` and includes that amount, so the rows shown add up to it either way.
  const end = reportTable(doc, {
    startY: y + 64,
    size: 8.5,
    columns: [
      ['No', 'center', 10],
      ['Jenis Simpanan', 'left', 40, { fontStyle: 'bold' }],
      ['Deskripsi Simpanan', 'left', 90, { textColor: inks.label }],
      ['Saldo Tabungan', 'right', 40, { fontStyle: 'bold' }],
    ],
    body: [
      ['1', 'Simpanan Pokok', 'Setoran awal saat pertama kali mendaftar sebagai anggota.', formatRupiahRounded(pokok)],
      ['2', 'Simpanan Wajib', 'Iuran wajib yang disetor setiap bulan secara berkala.', formatRupiahRounded(wajib)],
      [
        '3',
        'Simpanan Sukarela',
        'Tabungan bebas/sukarela yang dapat disetor & diambil kapan saja.',
        formatRupiahRounded(sukarela),
      ],
      ...(other
        ? [
            [
              '4',
              'Simpanan Lainnya',
              'Jenis simpanan koperasi yang lain, seperti hari raya.',
              formatRupiahRounded(other),
            ],
          ]
        : []),
      ['', 'TOTAL SIMPANAN TERKUMPUL', 'Total akumulasi saldo kas tabungan anggota.', formatRupiahRounded(total)],
    ],
    totals,
  })
  drawSignatures(report, end + 15, 280, [45, 105, 165], 22)
  return doc.output('blob')
}

type Report = Awaited<ReturnType<typeof openReport>>

/**
 * Sets three signature columns centred on `middles`, each with a line reaching `reach` to both
 * sides. `wanted` is the preferred height and `bottom` the lowest point the block may use.
 */
function drawSignatures(
  { doc, settings, placeAndDate }: Report,
  wanted: number,
  bottom: number,
  middles: number[],
  reach: number,
) {
  // The block reserves 35 and is never split. In the recap, with 200 as the bottom, it stays on
  // the page up to a `wanted` of 165, that is, with the table ending at 153 or higher; otherwise
  // it moves whole to 25 on a new page.
  const fits = wanted + 35 <= bottom
  if (!fits) doc.addPage()
  const top = fits ? wanted : 25
  const { bendahara, kepsek, ketua } = settings.signatures
  const columns = [
    ['Melaporkan,', 'Bendahara Koperasi', bendahara, 'Pengurus Koperasi'],
    ['Menyetujui,', 'Kepala Sekolah (Pembina)', kepsek, 'Pimpinan Sekolah'],
    [placeAndDate, 'Ketua Koperasi', ketua, 'Pimpinan Koperasi'],
  ]
  const style: TextStyle = { size: 8.5, align: 'center', color: inks.label }
  columns.forEach(([above, role, name, office], place) => {
    const x = middles[place]!
    text(doc, above, x, top, style)
    text(doc, role, x, top + 5, style)
    // The name may wrap within 57, so the line and the office are placed from where it ended, not
    // from `top`. A fixed height would strike through a long name.
    const end = text(doc, name, x, top + 23, { ...style, bold: true, color: inks.text, width: 57 })
    doc
      .setDrawColor(...inks.faint)
      .setLineWidth(0.3)
      .line(x - reach, end + 1, x + reach, end + 1)
    text(doc, office, x, end + 5, { ...style, size: 7.5 })
  })
}
