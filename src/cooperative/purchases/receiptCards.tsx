/*
 * Draws one stock receipt as a list item that folds open, in a narrow and a wide form. Both are
 * controlled: the parent holds isOpen and changes it in onToggle, so it also decides whether
 * several may be open at once. The amounts are worked out from the receipt's items at render,
 * through purchaseTotals for the whole and lineTotal for a row.
 */
import { clsx } from 'clsx'
import { ChevronDown } from 'lucide-react'

import { ProductPicture } from '@/cooperative/products/ProductPicture'
import { formatCoopMoment } from '@/cooperative/rules'
import { formatTenantDateTime } from '@/core/dates'
import { formatRupiah } from '@/core/format'
import { Tabular, type TabularColumn } from '@/ui/data/Tabular'
import { Badge } from '@/ui/feedback/Badge'

import { purchaseTotals, type CoopStockIn, type CoopStockInItem } from './rules'

type Props = { receipt: CoopStockIn; isOpen: boolean; onToggle: () => void }

/**
 * Takes a whole item, so it serves both as a plain call in the phone form and as a column's render
 * in the wide one. 3 pieces at 12,000 give 36,000, formatted.
 */
const lineTotal = ({ quantity, costPrice }: CoopStockInItem) => formatRupiah(quantity * costPrice)

/**
 * Gives one paragraph for each text that is filled in, so a receipt without invoice number and
 * notes renders an empty list and leaves no gap. The labels double as React keys and must differ.
 */
const Notes = ({ invoiceNumber, notes }: CoopStockIn) =>
  Object.entries({ 'No. Faktur': invoiceNumber, Catatan: notes })
    .filter(([, text]) => text)
    .map(([label, text]) => (
      <p key={label} className="mb-2">
        <b className="font-semibold">{label}:</b> {text}
      </p>
    ))

export function PhoneReceipt({ receipt, isOpen, onToggle }: Props) {
  const { supplier, paymentMethod, items, shippingFee } = receipt
  // The total has the shipping fee in it, while units counts pieces and items.length counts lines:
  // 2 lines of 5 and 3 pieces read as 2 SKU (8 pcs).
  const { units, total } = purchaseTotals(receipt)
  // Credit is the one method shown as a red badge with its own word; other methods appear as the
  // stored code.
  const isCredit = paymentMethod === 'CREDIT'
  return (
    <li>
      <button
        type="button"
        aria-expanded={isOpen}
        className="flex w-full items-center gap-2 px-gutter py-2 text-left"
        onClick={onToggle}
      >
        <ProductPicture product={{ name: supplier.trim() || 'Vendor', imageUrl: '' }} className="uppercase" />
        <span className="grid min-w-0 grow">
          <span className="font-semibold wrap-anywhere">{supplier || 'Supplier Langsung'}</span>
          <span className="text-sm text-muted">{formatCoopMoment(receipt.date)}</span>
        </span>
        <span className="grid shrink-0 justify-items-end">
          <b className="font-semibold">{formatRupiah(total)}</b>
          {isCredit ? <Badge variant="red">TEMPO</Badge> : <span className="text-sm text-muted">{paymentMethod}</span>}
        </span>
      </button>
      {isOpen && (
        <div className="space-y-1 bg-sunken p-3 text-sm">
          <Notes {...receipt} />
          <p className="text-muted">
            {items.length} SKU ({units} pcs)
          </p>
          {items.map((item) => (
            <div key={item.id}>
              <p className="font-medium">{item.Product?.name ?? 'Produk'}</p>
              <p className="flex justify-between">
                <span className="text-muted">
                  {item.quantity} pcs × {formatRupiah(item.costPrice)}
                </span>
                {lineTotal(item)}
              </p>
            </div>
          ))}
          {shippingFee > 0 && (
            <p className="flex justify-between">
              <span>Ongkos Kirim:</span>
              {formatRupiah(shippingFee)}
            </p>
          )}
        </div>
      )}
    </li>
  )
}

/**
 * Quantity and cost price are stored on the item itself, so the amounts in these columns do not
 * depend on the product still being there.
 */
const columns: TabularColumn<CoopStockInItem>[] = [
  {
    key: 'product',
    label: 'Barang',
    // Product is null after the product's deletion, hence the fallback for the name. The code
    // falls back with || instead, so an empty code also shows a dash.
    render: ({ Product }) => (
      <>
        <p className="font-medium">{Product?.name ?? 'Produk Dihapus'}</p>
        <p className="text-xs text-muted">Kode: {Product?.code || '-'}</p>
      </>
    ),
  },
  { key: 'quantity', label: 'Jumlah', align: 'right', render: ({ quantity }) => `${quantity} pcs` },
  { key: 'costPrice', label: 'Modal Beli', align: 'right', render: ({ costPrice }) => formatRupiah(costPrice) },
  { key: 'subtotal', label: 'Subtotal', align: 'right', render: lineTotal },
]

/**
 * Has room for the items in a table, and names the shipping fee in the heading instead of among
 * the opened details. That fee is already counted in the total above it: goods of 50,000 and a fee
 * of 5,000 show 55,000. A fee of 0 shows no line.
 */
export function WideReceipt({ receipt, isOpen, onToggle }: Props) {
  const { date, supplier, paymentMethod, items, shippingFee } = receipt
  return (
    <li>
      <button
        type="button"
        aria-expanded={isOpen}
        className="flex w-full items-center gap-4 px-3 py-2 text-left hover:bg-hover"
        onClick={onToggle}
      >
        <span className="grid grow">
          <span className="font-semibold">{formatTenantDateTime(date, { weekday: 'long' })}</span>
          <span className="text-sm text-muted">Supplier: {supplier || 'Tidak Ada'}</span>
        </span>
        <Badge variant={paymentMethod === 'CREDIT' ? 'red' : 'blue'}>{paymentMethod}</Badge>
        <span className="grid min-w-40 text-right">
          <span>
            <span className="text-sm text-muted">Total</span>{' '}
            <b className="font-semibold">{formatRupiah(purchaseTotals(receipt).total)}</b>
          </span>
          {shippingFee > 0 && <span className="text-xs text-muted">+ Ongkir {formatRupiah(shippingFee)}</span>}
        </span>
        <ChevronDown size={18} className={clsx(isOpen && 'rotate-180')} aria-hidden />
      </button>
      {isOpen && (
        <div className="px-3 pb-3">
          <Notes {...receipt} />
          <Tabular compact columns={columns} data={items} />
        </div>
      )}
    </li>
  )
}
