/*
 * Shows a finished sale with its change and offers the receipt to look at, print or send, until
 * the next customer begins. Much of it is about the focus: it has to stay within this block, so
 * that the first letter of a scan bubbles up to the key handler and calls onNext. The receipt
 * opens on top, and the sale stays behind it.
 */
import { useQuery } from '@tanstack/react-query'
import { CircleCheck, MessageCircle, Printer } from 'lucide-react'
import { useRef, useState } from 'react'

import { ReceiptModal } from '@/cooperative/receipts/embeds'
import { methodLabel, pointsFor, type CoopSale } from '@/cooperative/receipts/rules'
import { useSalePrinter } from '@/cooperative/receipts/useSalePrinter'
import { whatsappText } from '@/cooperative/receipts/whatsappText'
import { coopSettingsQuery } from '@/cooperative/settings/queries'
import { formatRupiah } from '@/core/format'
import { whatsappHost } from '@/core/installation'
import { AppButton } from '@/ui/controls/AppButton'
import { BasicModal } from '@/ui/dialog/BasicModal'
import { OnDemand } from '@/ui/form/OnDemand'

import { isCodeBegun } from './keys'

export function SaleDone({ sale, onNext }: { sale: CoopSale; onNext: () => void }) {
  const [showsReceipt, showReceipt] = useState(false)
  const print = useSalePrinter()
  // Without a member the points are 0, and the line then leaves them out.
  const points = sale.member ? pointsFor(sale.total) : 0
  const next = useRef<HTMLButtonElement>(null)
  // Enter is no single character and the space is ruled out, so both still press the focused
  // button and do not count as a scan. React also passes on keys from portals, but isCodeBegun
  // only accepts those whose target lies inside this div. The change is shown for cash sales only.
  return (
    <div
      role="presentation"
      className="grid gap-3"
      // A press on no button takes the focus out of here, on some tablets any press: the next code would be lost.
      onMouseUp={({ currentTarget }) => currentTarget.contains(document.activeElement) || next.current?.focus()}
      onKeyDown={(event) => isCodeBegun(event) && onNext()}
    >
      <div role="status" className="grid justify-items-center gap-1 py-3 text-center">
        <CircleCheck size={40} className="text-success" aria-hidden />
        <p className="text-lg font-semibold">Transaksi berhasil</p>
        <p className="text-muted">
          {formatRupiah(sale.total)} · {methodLabel(sale.paymentMethod)}
          {points > 0 && ` · +${points} Poin`}
        </p>
        {sale.paymentMethod === 'CASH' && (
          <p className="text-2xl font-semibold">Kembalian {formatRupiah(sale.changeAmount)}</p>
        )}
      </div>
      <div className="grid grid-cols-2 gap-2">
        <AppButton variant="outline" onClick={() => showReceipt(true)}>
          Lihat Struk
        </AppButton>
        <AppButton variant="outline" onClick={() => print(sale)}>
          <Printer aria-hidden /> Cetak Struk
        </AppButton>
      </div>
      {/* oxlint-disable-next-line jsx-a11y/no-autofocus -- the button that was pressed has gone, and with it the focus */}
      <AppButton ref={next} autoFocus onClick={onNext}>
        Transaksi Baru
      </AppButton>
      <OnDemand text="Memuat Modul...">
        {showsReceipt && (
          <ReceiptModal
            selectedSale={sale}
            Frame={BasicModal}
            dateStyle={{ day: 'numeric', month: 'long' }}
            guest="Umum"
            onClose={() => showReceipt(false)}
          >
            <SendReceipt sale={sale} />
          </ReceiptModal>
        )}
      </OnDemand>
    </div>
  )
}

/**
 * As a child of the receipt it is mounted only when that is opened, and the settings are not asked
 * for here any sooner.
 */
function SendReceipt({ sale }: { sale: CoopSale }) {
  const { data: settings } = useQuery(coopSettingsQuery())
  function send() {
    // The text has to be encoded, since a & or # in it would end the parameter early. If the
    // settings have not arrived, the cooperative's name is passed as undefined.
    const text = encodeURIComponent(whatsappText(sale, settings?.cooperative_name))
    // No number is given, so the receiver is chosen in WhatsApp. The call follows the click
    // without any waiting, as browsers may block a window that opens later.
    window.open(`https://${whatsappHost}/send?text=${text}`, '_blank', 'noopener')
  }
  return (
    <AppButton variant="outline" onClick={send}>
      <MessageCircle aria-hidden /> Kirim WhatsApp
    </AppButton>
  )
}
