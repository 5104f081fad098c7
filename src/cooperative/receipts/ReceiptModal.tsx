import { useQuery } from '@tanstack/react-query'
import { MessageCircle, Printer } from 'lucide-react'
import type { ReactNode } from 'react'

import { memberName, type CoopMember } from '@/cooperative/members/rules'
import { coopSettingsQuery } from '@/cooperative/settings/queries'
import type { CoopSettings } from '@/cooperative/settings/rules'
import { formatRupiah } from '@/core/format'
import { whatsappHost } from '@/core/settings'
import { formatTanggalJamZona } from '@/core/zoned'
import { AppButton } from '@/ui/controls/AppButton'
import { BasicModal } from '@/ui/dialog/BasicModal'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { itemName, methodLabel, pointsFor, type CoopSale } from './rules'
import { useSalePrinter } from './useSalePrinter'
import { whatsappText } from './whatsappText'

type Props = {
  onClose: () => void
  selectedSale?: CoopSale | null
  /** The till names the sale's own buyer and offers WhatsApp. */
  copy?: 'shared' | 'till' | 'vouchers'
  coopSettings?: Partial<CoopSettings> | null
  /** The buyer. An officer's screen passes the sale's member, and no `user`. */
  memberInfo?: Partial<Pick<CoopMember, 'name' | 'memberNo' | 'User'>> | null
  user?: { full_name?: string } | null
  printReceipt?: (sale: CoopSale) => void
}

export default function ReceiptModal(props: Props) {
  const { onClose, selectedSale: sale, copy = 'shared' } = props
  const profile = useQuery(coopSettingsQuery())
  const settings = props.coopSettings ?? profile.data ?? {}
  const print = useSalePrinter()
  const Frame = copy === 'shared' ? Modal : BasicModal
  if (!sale && copy === 'till') return null

  function send(sent: CoopSale) {
    const text = encodeURIComponent(whatsappText(sent, settings.cooperative_name))
    window.open(`https://${whatsappHost}/send?text=${text}`, '_blank', 'noopener')
  }

  return (
    <Frame onClose={onClose} title="Detail Struk Belanja" size="md">
      {sale && (
        <>
          <Slip sale={sale} copy={copy} settings={settings} buyer={buyerOf(sale, props)} />
          <ModalFooter>
            <AppButton variant="outline" onClick={onClose}>
              Tutup
            </AppButton>
            {copy === 'till' && (
              <AppButton variant="outline" onClick={() => send(sale)}>
                <MessageCircle aria-hidden /> Kirim WhatsApp
              </AppButton>
            )}
            <AppButton onClick={() => (props.printReceipt ?? print)(sale)}>
              <Printer aria-hidden /> Cetak Struk
            </AppButton>
          </ModalFooter>
        </>
      )}
    </Frame>
  )
}

/** Nothing for a guest. */
function buyerOf(sale: CoopSale, { copy, memberInfo, user }: Props) {
  const member = copy === 'till' ? sale.member : memberInfo
  if (!member) return user?.full_name
  const name = memberName(member, user?.full_name || 'Anggota')
  return member.memberNo ? `${name} (${member.memberNo})` : name
}

type SlipProps = { sale: CoopSale; copy: Props['copy']; settings: Partial<CoopSettings>; buyer?: string }

function Slip({ sale, copy, settings, buyer }: SlipProps) {
  const points = buyer ? pointsFor(sale.total) : 0
  return (
    <div className="mx-auto max-w-80 divide-y divide-dashed divide-line-strong rounded-md bg-sunken px-4 font-mono text-sm *:py-2.5">
      <div className="text-center">
        <p className="text-base font-bold">{(settings.cooperative_name || 'KOPERASI SEKOLAH').toUpperCase()}</p>
        <p>{settings.cooperative_address || 'Kantin & Minimarket'}</p>
        {settings.cooperative_phone && <p>Telp: {settings.cooperative_phone}</p>}
        <p>{formatTanggalJamZona(sale.date, copy === 'shared' ? {} : { day: 'numeric', month: 'long' })}</p>
      </div>
      <div>
        <Line label="No Struk:">#{sale.id.slice(0, 8)}</Line>
        <Line label="Pembeli:">{buyer || (copy === 'till' ? 'Umum' : 'Tamu')}</Line>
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
          <Line label={copy === 'vouchers' ? 'DISKON VOUCHER' : `DISKON VOUCHER (${sale.voucherCode ?? ''})`}>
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

const Line = ({ label, children }: { label: string; children: ReactNode }) => (
  <p className="flex justify-between gap-3">
    <span>{label}</span>
    <span className="max-w-2/3 shrink-0 text-right">{children}</span>
  </p>
)
