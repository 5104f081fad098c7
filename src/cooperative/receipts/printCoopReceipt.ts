/*
 * Builds a receipt as an HTML page and prints it from a window that is opened and closed here.
 * printCoopReceipt opens the window, writes what receiptPage returns, and waits for the load event
 * before it measures and prints. receiptPage joins the blocks of the receipt, with totalsOf
 * supplying the payment rows, and the small helpers escape the text that goes into the markup.
 */
import toast from 'react-hot-toast'

import type { CoopSettings } from '@/cooperative/settings/rules'
import { escapeHtml } from '@/core/html'
import { noPaper } from '@/core/phone'
import { getActiveTimezone } from '@/core/time'

import type { CoopReceiptSale } from './rules'

/** Prints a sale on a 58 mm roll, in a window of its own. To be called within the click: browsers block it later. */
export function printCoopReceipt(
  sale: CoopReceiptSale | null | undefined,
  settings: CoopSettings,
  buyerName: string,
  buyerNote = '',
  cashierName = 'Mandiri',
) {
  if (!sale) return
  const page = window.open('', '_blank', 'width=400,height=600')
  if (!page) return void toast.error(noPaper('Gagal membuka halaman cetak. Periksa blocker popup browser Anda.'))
  // The name alone is shortened: one of 24 characters keeps 20 and gains "...". The note follows
  // whole in brackets, and an empty note adds no brackets.
  const buyer = (buyerName.length > 20 ? `${buyerName.slice(0, 20)}...` : buyerName) + (buyerNote && ` (${buyerNote})`)
  page.document.write(receiptPage(sale, settings, buyer, cashierName))
  // The listener has to be in place before page.document.close() below, which ends the writing and
  // lets the load event come.
  page.addEventListener('load', () => {
    // Browsers drop a size with `auto` in it: the roll is cut where the receipt ends.
    const length = Math.ceil((page.document.body.offsetHeight * 25.4) / 96) + 4
    // At 96 pixels to 25.4 mm, a body 480 pixels high is 127 mm, and the spare 4 make it 131. This
    // rule lands after the one already in the style element, so its size wins while `margin: 0`
    // stays in force.
    page.document.querySelector('style')!.append(`@page { size: 58mm ${length}mm }`)
    page.print()
    setTimeout(() => page.close(), 500)
  })
  page.document.close()
}

const style = `
  @page { size: 58mm auto; margin: 0 }
  body { box-sizing: border-box; width: 58mm; margin: 0; padding: 8px; font: 10px/1.3 'Courier New', monospace; color: #000 }
  hr { margin: 5px 0; border: 0; border-top: 1px dashed #000 }
  p { margin: 0; white-space: pre-wrap; overflow-wrap: anywhere }
  table { width: 100%; border-collapse: collapse; font: inherit }
  td, th { padding: 0; text-align: left; vertical-align: top }
  tr > :last-child { text-align: right; white-space: nowrap }
  .items { table-layout: fixed }
  .items td:first-child { overflow: hidden; text-overflow: ellipsis; white-space: nowrap }
  .centre, .items tr > :nth-child(2) { text-align: center }
  .bold { font-weight: bold }
  .points { padding: 3px; border: 1px dashed #000 }`

/**
 * Empty or non-numeric amounts print as Rp 0; 15000 prints as Rp 15.000.
 */
const rupiah = (amount: unknown) => `Rp ${(Number(amount) || 0).toLocaleString('id-ID')}`
/**
 * The text is escaped, but the attributes go into the tag as written: pass fixed strings there,
 * not values from a sale. The same holds for `row`.
 */
const line = (text: string, attributes = '') => `<p ${attributes}>${escapeHtml(text)}</p>`
const row = (cells: (string | number)[], attributes = '') =>
  `<tr ${attributes}>${cells.map((cell) => `<td>${escapeHtml(cell)}</td>`).join('')}</tr>`

function receiptPage(sale: CoopReceiptSale, settings: CoopSettings, buyer: string, cashier: string) {
  const number = sale.id.slice(0, 8)
  // A member's sale earns one point for each full 10,000: 57,500 gives 5, and 9,999 gives 0, which
  // drops the points block. The divisor is the one in pointsFor in rules.ts, so the two must
  // change together.
  const points = sale.memberId || sale.member ? Math.floor(Number(sale.total) / 10_000) : 0
  const head = [
    line((settings.cooperative_name || 'KOPERASI SEKOLAH').toUpperCase(), 'class="bold" style="font-size: 12px"'),
    line(settings.cooperative_address || 'Kantin & Minimarket', 'style="font-size: 9px"'),
    settings.cooperative_phone && line(`Telp: ${settings.cooperative_phone}`),
    line(new Date(sale.date).toLocaleString('id-ID', { timeZone: getActiveTimezone() })),
  ]
  const items = sale.items.map(({ product, quantity, price }) =>
    row([product?.name || 'Produk', quantity, rupiah(Number(price) * quantity)]),
  )
  // A block that is false is filtered out before the join, so it leaves no doubled rule behind.
  const blocks = [
    `<div class="centre">${head.join('')}</div>`,
    line(`No Struk: #${number}`) + line(`Pembeli : ${buyer}`) + line(`Kasir   : ${cashier}`),
    // The names' column takes what the other two leave of the roll: 100 pixels.
    `<table class="items"><tr><th>Item</th><th width="30">Qty</th><th width="70">Total</th></tr>${items.join('')}</table>`,
    `<table>${totalsOf(sale).join('')}</table>`,
    points > 0 && line(`POIN DIPEROLEH: +${points} Poin`, 'class="centre bold points"'),
    `<div class="centre">${line('Terima Kasih')}${line('Selamat Belanja Kembali', 'style="font-size: 8px"')}</div>`,
  ]
  return `<!doctype html><html lang="id"><head><meta charset="utf-8"><title>Struk Pembelian #${escapeHtml(number)}</title>
    <style>${style}</style></head><body>${blocks.filter(Boolean).join('<hr>')}</body></html>`
}

function totalsOf({ discount, voucherCode, total, paymentMethod, cashAmount, changeAmount, member }: CoopReceiptSale) {
  const rows = [
    row(['TOTAL', rupiah(total)], 'class="bold"'),
    row(['Metode Bayar', paymentMethod === 'SAVING' ? 'Tabungan' : 'Tunai']),
  ]
  // The total is already net of the discount, so the discount's row goes above it.
  if (Number(discount) > 0) rows.unshift(row([`DISKON VOUCHER (${voucherCode ?? ''})`, `-${rupiah(discount)}`]))
  // The balance dates from before the sale, so the total is taken off here: 80,000 less 25,000
  // prints 55,000.
  if (paymentMethod === 'CASH') rows.push(row(['Bayar', rupiah(cashAmount)]), row(['Kembali', rupiah(changeAmount)]))
  else if (member) rows.push(row(['Sisa Saldo', rupiah(Number(member.sukarelaBalance ?? 0) - Number(total))]))
  return rows
}
