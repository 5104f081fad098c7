// The drawn statements: of one account, and of all accounts of a member.
import toast from 'react-hot-toast'

import { infoBox, inks, openCoopReport, reportTable, signedTable, type Rgb } from '@/cooperative/papers/drawnReport'
import { formatCoopDocDateTime } from '@/cooperative/rules'
import { openFile } from '@/core/files'
import { logger } from '@/core/logger'
import { text, type PdfDocument, type TextStyle } from '@/print/pdf/writer'

import { savingsApi } from './api'
import {
  accountName,
  cleanTransactionMemo,
  formatRupiahRounded,
  grouped,
  passbookEntries,
  sumOf,
  type CoopSavingAccount,
} from './rules'

type Report = Awaited<ReturnType<typeof openCoopReport>>
type Showing = Record<'fileName' | 'title' | 'waiting' | 'loading' | 'done' | 'failed', string>

/** Opens the tab at once, as browsers demand, and fills it when the document is drawn. */
async function show(draw: Promise<PdfDocument>, { fileName, title, waiting, loading, done, failed }: Showing) {
  // Both later toasts take this id, so success or failure replaces the loading message instead of
  // standing beside it.
  const id = toast.loading(loading)
  // This stays a pending promise on purpose. An `await` before `openFile` would let the click's
  // turn pass, and browsers may then block the new tab. The title is set on the document itself,
  // so it travels inside the PDF as well as in the file name.
  const file = draw.then((doc) => doc.setProperties({ title: fileName }).output('blob'))
  try {
    await openFile(file, fileName, { title, text: waiting })
    toast.success(done, { id })
  } catch (error) {
    logger.error(failed, error)
    toast.error(failed, { id })
  }
}

/**
 * The file name takes the category's code first, then the account type: code `WAJIB` and member
 * number `0012` give `Mutasi_Simpanan_WAJIB_0012.pdf`.
 */
export const printSavingMutationPdf = (account: CoopSavingAccount, fallbackLogo?: string) =>
  show(drawStatement(account, fallbackLogo), {
    fileName: `Mutasi_Simpanan_${account.category?.code || account.type || 'Simpanan'}_${account.member?.memberNo}.pdf`,
    title: 'Memuat Mutasi Rekening...',
    waiting: 'Memuat mutasi rekening, mohon tunggu...',
    loading: 'Menyiapkan mutasi rekening...',
    done: 'Mutasi rekening berhasil dimuat!',
    failed: 'Gagal mencetak mutasi rekening.',
  })

export async function printPassbookRecapPdf(
  { member }: CoopSavingAccount,
  accounts: CoopSavingAccount[],
  fallbackLogo?: string,
) {
  // An account is dropped only when both member numbers are known and differ. For member `A1`,
  // accounts of `A1` and accounts without a number stay, while one of `B2` goes.
  const own = accounts.filter(
    (one) => !member?.memberNo || !one.member?.memberNo || one.member.memberNo === member.memberNo,
  )
  // Leaves before `drawRecap` and `show` are called, so an empty selection starts no reads, opens
  // no tab and leaves no loading toast behind.
  if (!own.length) return void toast.error('Tidak ada rekening simpanan ditemukan untuk anggota ini.')
  await show(drawRecap(member, own, fallbackLogo), {
    fileName: `Rekap_Buku_Tabungan_${member?.memberNo}.pdf`,
    title: 'Memuat Rekap Buku Tabungan...',
    waiting: 'Memuat rekap buku tabungan, mohon tunggu...',
    loading: 'Menyiapkan rekap buku tabungan...',
    done: 'Rekap buku tabungan berhasil dimuat!',
    failed: 'Gagal mencetak rekap buku tabungan.',
  })
}

const cashWords: Record<string, string> = { DEPOSIT: 'SETORAN (+)', WITHDRAWAL: 'PENARIKAN (-)' }
/**
 * Types without an entry are printed as their raw code. The single statement looks up `cashWords`
 * only; the recap uses this wider table.
 */
const allWords: Record<string, string> = { ...cashWords, INTEREST: 'BUNGA (+)', ADMIN_FEE: 'BIAYA ADM (-)' }
const darkBlue: Rgb = [30, 58, 138]
const balanceStyle: TextStyle = { color: [37, 99, 235] }
/**
 * A function, so that the time is read for each document; a constant would keep the moment the
 * module was loaded. `bold: false` overrides the bold that `drawFacts` gives by default.
 */
const printedAt = (): Fact => ['Tanggal Cetak', formatCoopDocDateTime(new Date()), { bold: false }]

/**
 * The drawing runs top to bottom, each block placed from where the one before ended: title, facts,
 * table, signatures. The three facts on the left stand at `y + 6`, `y + 12` and `y + 18`, so
 * another row would also need a larger box and a later table start than `y + 28`.
 */
async function drawStatement({ id, member, ...account }: CoopSavingAccount, fallbackLogo?: string) {
  // The balance is read with the movements, or the two might not agree.
  const [report, { transactions, amount }] = await Promise.all([
    openCoopReport('portrait', fallbackLogo),
    savingsApi.get(id),
  ])
  const { doc } = report
  const y = drawTitle(report, 'LAPORAN MUTASI REKENING SIMPANAN')
  const name = (member?.name ?? '').toUpperCase()
  infoBox(doc, y, 24)
  drawFacts(
    doc,
    y,
    [18, 45, 113],
    [
      ['Nama Anggota', name],
      ['No. Anggota', member?.memberNo ?? '-'],
      ['Jenis Rekening', accountName({ id, ...account }).toUpperCase()],
    ],
  )
  drawFacts(doc, y, [115, 140, 194], [['Saldo Akhir', formatRupiahRounded(amount), balanceStyle], printedAt()])
  const end = signedTable(doc, {
    startY: y + 28,
    columns: [
      ['No', 'center', 10],
      ['Tanggal & Waktu', 'center', 35],
      ['Transaksi', 'center', 25],
      ['Nominal (Rp)', 'right', 30],
      ['Keterangan / Memo', 'left'],
    ],
    body: transactions.map((one, place) => [
      place + 1,
      formatCoopDocDateTime(one.date),
      cashWords[one.type] ?? one.type,
      grouped(one.amount),
      cleanTransactionMemo(one.description),
    ]),
  })
  drawSignatures(report, end, name)
  return doc
}

async function drawRecap(member: CoopSavingAccount['member'], listed: CoopSavingAccount[], fallbackLogo?: string) {
  // Each listed account is read again by its id, and the results keep the order of `listed`
  // whichever answer comes first. One failed read rejects the whole recap, so no document is drawn
  // with an account left out of the total.
  const [report, accounts] = await Promise.all([
    openCoopReport('portrait', fallbackLogo),
    Promise.all(listed.map(({ id }) => savingsApi.get(id))),
  ])
  const { doc } = report
  const y = drawTitle(report, 'LAPORAN REKAPITULASI BUKU TABUNGAN ANGGOTA')
  const name = (member?.name || 'ANGGOTA KOPERASI').toUpperCase()
  const heading: TextStyle = { size: 9.5, bold: true, color: darkBlue }
  infoBox(doc, y, 18)
  drawFacts(
    doc,
    y,
    [18, 42, 113],
    [
      ['Nama Anggota', name],
      ['No. Anggota', member?.memberNo || '-'],
    ],
  )
  drawFacts(
    doc,
    y,
    [115, 150, 194],
    [printedAt(), ['Total Saldo Gabungan', formatRupiahRounded(sumOf(accounts)), balanceStyle]],
  )

  text(doc, 'RINGKASAN SALDO REKENING GABUNGAN', 15, y + 25, heading)
  // Without a category name, the type is put into words: `WAJIB` becomes `Simpanan Wajib`.
  const nameOf = ({ category, type }: CoopSavingAccount) =>
    category?.name || `Simpanan ${type.slice(0, 1)}${type.slice(1).toLowerCase()}`
  // The closing row sums the same freshly read accounts as the combined balance in the box above,
  // so the two figures agree.
  const balancesEnd = reportTable(doc, {
    startY: y + 27,
    headFill: inks.label,
    columns: [
      ['Jenis Simpanan', 'left'],
      ['Status', 'center', 25],
      ['Saldo Akhir (Rp)', 'right', 40],
    ],
    body: [
      ...accounts.map((one) => [nameOf(one), 'Aktif', grouped(one.amount)]),
      ['TOTAL SALDO GABUNGAN', '', grouped(sumOf(accounts))],
    ],
    totals: { fontStyle: 'bold', textColor: darkBlue },
  })

  // Keeps the heading with the start of its table. A balance table ending at 250 puts the heading
  // at 258 and the movements at 261; one ending at 265 moves them to a new page, at 20 and 23.
  if (balancesEnd > 260) doc.addPage()
  const top = balancesEnd > 260 ? 20 : balancesEnd + 8
  text(doc, 'MUTASI TRANSAKSI GABUNGAN (KRONOLOGIS)', 15, top, heading)
  const end = signedTable(doc, {
    startY: top + 3,
    size: 7,
    columns: [
      ['No', 'center', 8],
      ['Tanggal & Waktu', 'center', 32],
      ['Rekening', 'center', 20],
      ['Transaksi', 'center', 22],
      ['Nominal (Rp)', 'right', 25],
      ['Keterangan / Memo', 'left'],
    ],
    body: passbookEntries(accounts).map((one, place) => [
      place + 1,
      formatCoopDocDateTime(one.date),
      one.savingCategoryName,
      allWords[one.type] ?? one.type,
      grouped(one.amount),
      cleanTransactionMemo(one.description),
    ]),
  })
  drawSignatures(report, end, name)
  return doc
}

/**
 * Returns where the next block starts, 10 below the title.
 */
function drawTitle({ doc, y }: Report, title: string) {
  text(doc, title, 105, y, { size: 12, bold: true, align: 'center', color: inks.text })
  return y + 10
}

type Fact = [label: string, value: string, style?: TextStyle]

/** A long value goes on in a second line, before it reaches `right`. */
function drawFacts(doc: PdfDocument, top: number, [x, colon, right]: [number, number, number], facts: Fact[]) {
  // Rows stand 6 apart, the first one 6 below `top`. With columns `[18, 45, 113]` a value starts
  // at 48 and may be 65 wide, which ends it at 113. The line step of 3 keeps a second line above
  // the next row.
  facts.forEach(([label, value, style], place) => {
    const y = top + 6 * (place + 1)
    const labelStyle: TextStyle = { size: 8.5, bold: true, color: inks.label }
    text(doc, label, x, y, labelStyle)
    text(doc, ':', colon, y, labelStyle)
    // The fact's own style is spread last, so its colour or weight wins over these defaults.
    text(doc, value, colon + 3, y, { ...labelStyle, color: inks.text, width: right - colon - 3, step: 3, ...style })
  })
}

function drawSignatures({ doc, settings, placeAndDate }: Report, tableEnd: number, memberName: string) {
  // The block needs room for the names 24 below `top` and the rule under them. A table ending at
  // 240 still fits, with names at 274; anything lower moves the whole block to a new page, so
  // signatures are not split from their headings.
  if (tableEnd > 240) doc.addPage()
  const top = tableEnd > 240 ? 25 : tableEnd + 10
  const style: TextStyle = { size: 8.5, color: inks.text }
  const columns = [
    [15, 'Penerima / Anggota,', '', memberName],
    [80, 'Mengetahui,', 'Bendahara Koperasi,', settings.signatures.bendahara || 'Bendahara'],
    [145, 'Menyetujui,', 'Ketua Koperasi,', settings.signatures.ketua || 'Ketua'],
  ] as const
  text(doc, placeAndDate, 145, top, style)
  for (const [x, heading, role, name] of columns) {
    text(doc, heading, x, top + 4, style)
    text(doc, role, x, top + 8, style)
    // The rule is drawn from where the name ended, so a name that wraps pushes its own line down
    // instead of being struck through.
    const end = text(doc, name, x, top + 24, { ...style, bold: true, width: 55 })
    doc
      .setDrawColor(...inks.label)
      .setLineWidth(0.2)
      .line(x, end + 1, x + 50, end + 1)
  }
}
