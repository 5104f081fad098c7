/*
 * Turns a sale into the text of a WhatsApp message, where a pair of asterisks makes the words
 * between them bold.
 */
import { formatRupiah } from '@/core/format'
import { getActiveTimezone } from '@/core/time'

import { itemName, type CoopSale } from './rules'

/**
 * An item's amount is worked out here, 3 at 5,000 giving 15,000, but the total is the sale's own,
 * after the discount, so the items can add up to more.
 */
export function whatsappText(sale: CoopSale, cooperativeName?: string) {
  const name = cooperativeName || 'Koperasi Sekolah'
  const rule = '-'.repeat(32)
  return [
    `*STRUK BELANJA - ${name.toUpperCase()}*`,
    `No. Struk: #${sale.id.slice(0, 8)}`,
    `Tanggal: ${new Date(sale.date).toLocaleString('id-ID', { timeZone: getActiveTimezone() })}`,
    `Pembeli: ${sale.member?.name ?? 'Umum'}`,
    rule,
    ...sale.items.map(
      (item) =>
        `• ${itemName(item)} (${item.quantity}x @ ${formatRupiah(item.price)}) = ${formatRupiah(item.quantity * item.price)}`,
    ),
    rule,
    `*TOTAL: ${formatRupiah(sale.total)}*`,
    `Metode Bayar: ${sale.paymentMethod === 'SAVING' ? 'Saldo Tabungan' : 'Tunai'}`,
    '',
    `Terima kasih telah berbelanja di ${name}! 🙏`,
  ].join('\n')
}
