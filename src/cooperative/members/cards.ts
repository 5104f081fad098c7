// Members' cards: a page for the front and one for the back, each as large as a bank card.
import toast from 'react-hot-toast'

import { inks, type Rgb } from '@/cooperative/papers/drawnReport'
import { formatCoopDocDate } from '@/cooperative/rules'
import { getCoopDocSettings } from '@/cooperative/settings/api'
import type { CoopSettings } from '@/cooperative/settings/rules'
import { openFile } from '@/core/files'
import { logger } from '@/core/logger'
import { letPageDraw, openPdf, text, type PdfDocument, type TextStyle } from '@/print/pdf/writer'

import { fileKey, memberClassification, type CoopMember } from './rules'

/**
 * Makes the two pages for one member. `openFile` is called at once with a promise, before settings
 * or drawing are done, so it still runs while the click is being handled. Failures are reported
 * here and not thrown on.
 */
export async function downloadMemberCardPdf(member: CoopMember) {
  try {
    const file = getCoopDocSettings().then((settings) => memberCardsPdf([member], settings))
    await openFile(file, `Kartu_Anggota_${fileKey(member.memberNo)}.pdf`)
    toast.success('Kartu anggota (2 Sisi) berhasil dimuat ke tab baru!')
  } catch (error) {
    logger.error('Failed to make a member card', error)
    toast.error('Gagal mengunduh kartu anggota.')
  }
}

type Run = {
  filteredMembers: CoopMember[]
  /** The run ends without a file when its screen has gone. */
  checkMounted: () => boolean
}

/**
 * Makes one file for many members and reports through a single toast, whose `id` lets each message
 * replace the one before. An empty list ends with an error message before anything is started.
 * Like the single card, it handles its own failures, so a caller can simply await it.
 */
export async function downloadBulkMemberCardsPdf({ filteredMembers, checkMounted }: Run) {
  const count = filteredMembers.length
  if (!count) return void toast.error('Tidak ada data anggota untuk dicetak.')
  const id = toast.loading(`Sedang memproses ${count} kartu anggota...`)
  // Called after each card with its place, counted from 0. Throwing is the way to stop the run:
  // the error ends `memberCardsPdf` and arrives in the catch below. Place 0 is ruled out because 0
  // % 15 is 0 too, so 40 cards give messages at 15 and 30.
  const onCard = (done: number) => {
    if (!checkMounted()) throw new Error('The screen has been left')
    if (done && done % 15 === 0) toast.loading(`Memproses: ${done} dari ${count} kartu...`, { id })
  }
  try {
    const file = getCoopDocSettings().then((settings) => memberCardsPdf(filteredMembers, settings, onCard))
    await openFile(file, 'Kartu_Anggota_Koperasi.pdf')
    toast.success(`Berhasil memuat ${count} kartu anggota (2 sisi) ke tab baru!`, { id })
  } catch (error) {
    // A run stopped by leaving the screen is no failure, so its toast vanishes without a log entry
    // or an error message.
    if (!checkMounted()) return toast.dismiss(id)
    logger.error('Failed to make the member cards', error)
    toast.error('Gagal mencetak kartu massal.', { id })
  }
}

const [WIDTH, HEIGHT] = [85.6, 54]

/**
 * Draws front and back for each member in turn, so the two sides of a card are neighbouring pages.
 * `onCard` may throw to end the run early.
 */
export async function memberCardsPdf(members: CoopMember[], settings: CoopSettings, onCard?: (place: number) => void) {
  // Compressing comes last and cannot pause: with hundreds of pages it would stop the screen for a second.
  const compress = members.length < 20
  // The QR library is loaded along with the document, when cards are really being made.
  const [doc, { create }] = await Promise.all([openPdf('portrait', { compress }), import('qrcode')])
  for (const [place, member] of members.entries()) {
    drawFront(doc, member, settings.cooperative_name.toUpperCase())
    // Without a number there is nothing to encode, and the card is made without a code.
    if (member.memberNo) drawCode(doc, create(member.memberNo).modules)
    drawBack(doc, settings)
    onCard?.(place)
    // Drawing blocks the browser, so a pause after a block of cards lets the progress message
    // appear and lets somebody leave the screen, which the next `onCard` then notices.
    if (place && place % 15 === 0) await letPageDraw()
  }
  // Each side adds its own page, so the page that the document starts with stays blank and is
  // removed at the end. Three members make 1 + 6 pages, of which 6 remain.
  return doc.deletePage(1).output('blob')
}

/**
 * Starts a new page with its ground and the green strip along the lower edge, from 52 to 54. The
 * font is set anew because both sides end in courier, which would otherwise carry over to the next
 * page.
 */
function addSide(doc: PdfDocument, ground: Rgb) {
  doc.addPage([WIDTH, HEIGHT], 'landscape').setFont('helvetica')
  doc.setFillColor(...ground).rect(0, 0, WIDTH, HEIGHT, 'F')
  doc.setFillColor(...inks.green).rect(0, 52, WIDTH, 2, 'F')
}

function drawFront(doc: PdfDocument, member: CoopMember, coopName: string) {
  // Up to 20 characters stay whole. A name of 21 is cut to 18 plus two dots, which makes 20 again.
  const name = member.name.length > 20 ? `${member.name.slice(0, 18)}..` : member.name
  addSide(doc, inks.deep)
  doc.setFillColor(...inks.accent).ellipse(WIDTH, 0, 40, 20, 'F')
  text(doc, coopName, 6, 8, { size: 7, bold: true, color: [199, 210, 254], width: 74, step: 2.8 })
  text(doc, name.toUpperCase(), 6, 17, { size: 10, bold: true, color: 255 })
  text(doc, `Klasifikasi: ${memberClassification(member)}`, 6, 22, { size: 6, color: [165, 180, 252] })
  text(doc, `Bergabung: ${formatCoopDocDate(member.createdAt)}`, 6, 40, { size: 5, color: inks.faint })
  // Comes last because `setFont` stays in force: text drawn after it on this side would be in
  // courier too.
  text(doc.setFont('courier'), member.memberNo, 6, 35, { size: 11, bold: true, color: 255 })
}

/** Drawn as one shape: it stays sharp, and hundreds of them need no pictures. */
function drawCode(doc: PdfDocument, { size, data }: { size: number; data: Uint8Array }) {
  const [x, y, side] = [55, 12, 24]
  // The two extra steps leave a white margin one square wide on each side. A code of 21 squares
  // gets 24 / 23, about 1.04 per square, and starts that far inside the white field.
  const step = side / (size + 2)
  doc.setFillColor(255, 255, 255).rect(x, y, side, side, 'F').setFillColor(0, 0, 0)
  for (let row = 0; row < size; row++) {
    // Turns a row into a string of 0 and 1 so that neighbouring dark squares can be drawn as one
    // bar. '1110010' gives two bars: three squares from place 0 and one from place 5.
    const squares = data.subarray(row * size, (row + 1) * size).join('')
    for (const run of squares.matchAll(/1+/g)) {
      // With `null` as its style the bar is just added to the current path and not painted yet.
      doc.rect(x + (run.index + 1) * step, y + (row + 1) * step, run[0].length * step, step, null)
    }
  }
  // Paints all the bars at once in the black set before the loop.
  doc.fill()
}

/**
 * There is room for three lines, at 14, 17.5 and 21. A fourth would land at 24.5, inside the
 * signature field that begins at 24.
 */
const terms = [
  '1. Kartu ini merupakan bukti keanggotaan resmi Koperasi.',
  '2. Wajib dibawa saat bertransaksi simpan-pinjam atau belanja di POS Koperasi.',
  '3. Kartu ini tidak dapat dipindahtangankan kepada orang lain.',
]

/**
 * Fills the back from the cooperative's settings alone, so it is the same for each member of a
 * run. Missing contact details show '-', a missing address gets a general wording, and a missing
 * legal number is left out.
 */
function drawBack(doc: PdfDocument, settings: CoopSettings) {
  const { cooperative_name: name, cooperative_legal_no: legalNo, cooperative_address: address } = settings
  const small: TextStyle = { size: 4.5, color: [203, 213, 225] }
  const heading: TextStyle = { size: 5.5, bold: true, color: 255 }
  addSide(doc, inks.text)
  doc.setFillColor(0, 0, 0).rect(0, 0, WIDTH, 6, 'F')
  text(doc, 'KETENTUAN PENGGUNAAN KARTU ANGGOTA', 6, 10, heading)
  if (legalNo) text(doc, `B.H: ${legalNo}`, 52, 10, { ...small, color: inks.faint, width: 31 })
  terms.forEach((term, place) => text(doc, term, 6, 14 + place * 3.5, small))
  text(doc, 'JIKA HILANG / DITEMUKAN, MOHON DIKIRIMKAN KEMBALI KEPADA:', 6, 31.5, {
    size: 5,
    bold: true,
    color: [245, 158, 11],
  })
  text(doc, name.toUpperCase(), 6, 35.5, heading)
  // The address may wrap, so the contact lines below are placed from what `text` returns and not
  // at a fixed height like the lines above.
  const y =
    text(doc, `Alamat Pos/Kurir: ${address || 'Lingkungan Sekolah'}`, 6, 39, { ...small, width: 73, step: 2.5 }) + 2.5
  text(doc, `Hubungi: ${settings.cooperative_phone || '-'} | ${settings.cooperative_email || '-'}`, 6, y, small)
  text(doc, `Website: ${settings.cooperative_website || '-'}`, 6, y + 2.8, small)
  doc
    .setFillColor(241, 245, 249)
    .setDrawColor(...inks.faint)
    .setLineWidth(0.1)
    .rect(6, 24, 30, 4, 'FD')
  text(doc.setFont('courier'), 'Tanda Tangan Anggota', 9, 27, { size: 3.5, italic: true, color: inks.label })
}
