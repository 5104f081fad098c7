import toast from 'react-hot-toast'

import { inks } from '@/cooperative/papers/drawnReport'
import { formatCoopDocDateTime, terbilang } from '@/cooperative/rules'
import { getCoopDocSettings } from '@/cooperative/settings/api'
import { saveFile } from '@/core/files'
import { logger } from '@/core/logger'
import { isNativeApp } from '@/core/phone'
import { openPdf, text, type PdfDocument, type TextStyle } from '@/print/pdf/writer'

import { cleanTransactionMemo, formatRupiahRounded, type SavingSlipData } from './rules'

const WIDTH = 58
const HEIGHT = 110

/** Sends the slip of a deposit or withdrawal to the 58 mm printer, and tells how it went. */
export async function printSavingSlipThermal(slip: SavingSlipData, operator: string) {
  try {
    const file = await savingSlipPdf(slip, operator)
    // The phone app's web view has no print dialog. Phones' browsers show no PDF inside a page, and print none from there.
    if (isNativeApp() || !navigator.pdfViewerEnabled) return await saveFile(file, `${slipNumber(slip)}.pdf`)
    printInFrame(file)
    toast.success('Slip transaksi berhasil dikirim ke printer!')
  } catch (error) {
    logger.error('Failed to print the savings slip', error)
    toast.error('Gagal mencetak slip thermal.')
  }
}

const slipNumber = ({ id }: SavingSlipData) => `SLP-${id.slice(-8).toUpperCase()}`

export async function savingSlipPdf(slip: SavingSlipData, operator: string) {
  const [doc, { cooperative_name }] = await Promise.all([openPdf(), getCoopDocSettings()])
  const drawOn = (height: number) => {
    doc.addPage([WIDTH, height], 'portrait').deletePage(1)
    return drawSlip(doc, slip, operator, cooperative_name) + 4
  }
  const needed = drawOn(HEIGHT)
  if (needed > HEIGHT) drawOn(needed)
  return doc.output('blob')
}

/** Each line stands so far below the last; one that wraps pushes the rest down. Returns where the slip ends. */
function drawSlip(doc: PdfDocument, slip: SavingSlipData, operator: string, coopName: string) {
  let y = 0
  const left = (below: number, value: string, style?: TextStyle) => {
    y = text(doc, value, 4, y + below, { size: 6, width: 50, ...style })
  }
  const centred = (below: number, value: string, style?: TextStyle) => {
    y = text(doc, value, WIDTH / 2, y + below, { size: 6.5, width: 50, align: 'center', ...style })
  }
  const divider = (below: number, size: number) => centred(below, '-'.repeat(52), { size })
  const isDeposit = slip.type === 'DEPOSIT'

  centred(8, coopName.toUpperCase(), { size: 8.5, bold: true })
  centred(4, 'BUKTI TRANSAKSI TABUNGAN')
  divider(3, 6.5)
  left(4, `No. Slip : ${slipNumber(slip)}`)
  left(3.5, `Tanggal  : ${formatCoopDocDateTime(slip.date)}`)
  left(3.5, `Operator : ${operator}`)
  divider(4, 6)
  left(4, 'ANGGOTA:', { bold: true })
  left(3.5, `Nama     : ${slip.memberName.toUpperCase()}`)
  left(3.5, `No. Angg : ${slip.memberNo}`)
  left(3.5, `Rekening : ${slip.savingType} SAVINGS`)
  divider(4, 6)
  left(4, isDeposit ? 'SETORAN TUNAI (+)' : 'PENARIKAN TUNAI (-)', { size: 7.5, bold: true })
  left(4.5, formatRupiahRounded(slip.amount), { size: 9, bold: true, color: isDeposit ? inks.green : [239, 68, 68] })
  left(4, `Terbilang: ${terbilang(slip.amount)}`, { size: 5.5, italic: true })
  if (slip.description) left(4, `Memo: "${cleanTransactionMemo(slip.description)}"`, { size: 5.5 })
  divider(4, 6.5)
  left(4.5, 'SALDO AKHIR REKENING:', { size: 6.5, bold: true })
  left(4.5, formatRupiahRounded(slip.newBalance), { size: 8.5, bold: true })
  divider(5, 6.5)
  centred(4, 'Terima Kasih atas partisipasi Anda', { size: 6, italic: true })
  centred(3, 'Simpan slip ini sebagai bukti transaksi yang sah.', { size: 5, italic: true })
  return y
}

function printInFrame(file: Blob) {
  const url = URL.createObjectURL(file)
  const frame = Object.assign(document.createElement('iframe'), { src: url, title: 'Slip transaksi', tabIndex: -1 })
  frame.style.cssText = 'position:fixed;right:0;bottom:0;width:0;height:0;border:0'
  frame.addEventListener('load', () => {
    frame.contentWindow?.focus()
    frame.contentWindow?.print()
    // Printing a PDF does not wait for its dialog, which would go with the frame: that stays while the dialog has the focus.
    const watch = setInterval(() => {
      if (!document.hasFocus()) return
      clearInterval(watch)
      frame.remove()
      URL.revokeObjectURL(url)
    }, 1000)
  })
  document.body.append(frame)
}
