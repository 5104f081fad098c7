/*
 * Shows a sale as a paper-like slip in a dialog and offers to print it. The sale comes from the
 * caller, while the shop's name, address and phone come from the cooperative's settings. Screens
 * vary the frame, the date, some wording and the extra buttons through props; Frame is used here
 * and the rest travels on to the slip. Printing is handed the sale itself, not the rendered slip.
 */
import { useQuery } from '@tanstack/react-query'
import { Printer } from 'lucide-react'
import type { ReactNode } from 'react'

import { coopSettingsQuery } from '@/cooperative/settings/queries'
import type { CoopSettings } from '@/cooperative/settings/rules'
import { formatRupiah } from '@/core/format'
import { formatTanggalJamZona } from '@/core/zoned'
import { AppButton } from '@/ui/controls/AppButton'
import type { BasicModal } from '@/ui/dialog/BasicModal'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { itemName, methodLabel, pointsFor, type CoopSale } from './rules'
import { useSalePrinter } from './useSalePrinter'

/** In what the receipts of several screens differ. */
export type ReceiptStyle = {
  /** `BasicModal` where a scanner may send Escape. */
  Frame?: typeof Modal | typeof BasicModal
  /**
   * Handed to the date formatter as it is; left out, the formatter's own default applies.
   */
  dateStyle?: Intl.DateTimeFormatOptions
  /**
   * Replaces the whole label of the discount row. Without it the label is built from the voucher
   * code, with empty brackets if the sale has none.
   */
  discountLabel?: string
  /** What somebody who is no member is called. */
  guest?: string
}

type Props = ReceiptStyle & {
  onClose: () => void
  selectedSale: CoopSale
  /** Further buttons. */
  children?: ReactNode
}

/**
 * Extra buttons land between close and print. Style props that are left out arrive in the slip as
 * undefined, where the defaults take over.
 */
export default function ReceiptModal({ Frame = Modal, onClose, selectedSale: sale, children, ...style }: Props) {
  // The empty object stands in until the settings have loaded, and also if they fail to, so the
  // slip can be read and printed at once.
  const { data: settings = {} } = useQuery(coopSettingsQuery())
  const print = useSalePrinter()
  return (
    <Frame onClose={onClose} title="Detail Struk Belanja" size="md">
      <Slip sale={sale} settings={settings} {...style} />
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
        {children}
        <AppButton onClick={() => print(sale)}>
          <Printer aria-hidden /> Cetak Struk
        </AppButton>
      </ModalFooter>
    </Frame>
  )
}

/**
 * Partial, because settings may still be empty; each one used has a fallback or, for the phone, is
 * left out.
 */
type SlipProps = Omit<ReceiptStyle, 'Frame'> & { sale: CoopSale; settings: Partial<CoopSettings> }

/**
 * Amounts per row are multiplied out here, but discount and total are taken from the sale and not
 * added up again. The discount shows as a negative amount, and the rows for cash and change appear
 * for CASH alone.
 */
function Slip({ sale, settings, dateStyle, discountLabel, guest = 'Tamu' }: SlipProps) {
  const { member } = sale
  // Worked out from the total at display time rather than read from the sale. A guest gets 0, and
  // 0 hides the points row.
  const points = member ? pointsFor(sale.total) : 0
  return (
    <div className="mx-auto max-w-80 divide-y divide-dashed divide-line-strong rounded-md bg-sunken px-4 font-mono text-sm *:py-2.5">
      <div className="text-center">
        <p className="text-base font-bold">{(settings.cooperative_name || 'KOPERASI SEKOLAH').toUpperCase()}</p>
        <p>{settings.cooperative_address || 'Kantin & Minimarket'}</p>
        {settings.cooperative_phone && <p>Telp: {settings.cooperative_phone}</p>}
        <p>{formatTanggalJamZona(sale.date, dateStyle)}</p>
      </div>
      <div>
        <Line label="No Struk:">#{sale.id.slice(0, 8)}</Line>
        <Line label="Pembeli:">
          {member ? [member.name, member.memberNo && `(${member.memberNo})`].filter(Boolean).join(' ') : guest}
        </Line>
      </div>
      <ul className="space-y-1">
        {sale.items.map((item) => (
          <li key={item.productId ?? itemName(item)}>
            <p className="truncate font-semibold">{itemName(item)}</p>
            <Line label={`${item.quantity} x ${formatRupiah(item.price)}`}>
              {formatRupiah(item.quantity * item.price)}
            </Line>
          </li>
        ))}
      </ul>
      <div>
        {sale.discount > 0 && (
          <Line label={discountLabel ?? `DISKON VOUCHER (${sale.voucherCode ?? ''})`}>
            {formatRupiah(-sale.discount)}
          </Line>
        )}
        <div className="text-base font-bold">
          <Line label="TOTAL">{formatRupiah(sale.total)}</Line>
        </div>
        <Line label="Metode Bayar:">{methodLabel(sale.paymentMethod)}</Line>
        {sale.paymentMethod === 'CASH' && (
          <>
            <Line label="Tunai Diterima:">{formatRupiah(sale.cashAmount)}</Line>
            <Line label="Kembalian:">{formatRupiah(sale.changeAmount)}</Line>
          </>
        )}
        {points > 0 && (
          <div className="mt-2 rounded-sm bg-success-soft px-2 py-1 text-success-ink">
            <Line label="Poin Diperoleh:">+{points} Poin</Line>
          </div>
        )}
      </div>
      <div className="text-center text-xs text-muted uppercase">
        <p>Terima Kasih</p>
        <p>Selamat Belanja Kembali</p>
      </div>
    </div>
  )
}

/**
 * The value keeps its width, up to two thirds of the row, so a long label wraps before an amount
 * does.
 */
const Line = ({ label, children }: { label: string; children: ReactNode }) => (
  <p className="flex justify-between gap-3">
    <span>{label}</span>
    <span className="max-w-2/3 shrink-0 text-right">{children}</span>
  </p>
)
