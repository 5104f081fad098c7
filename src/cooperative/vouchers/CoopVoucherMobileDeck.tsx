/*
 * Shows a voucher query as a list of cards for narrow screens, with the code, discount,
 * description and validity of each voucher. The caller owns the query and may add its own buttons
 * through actions, while Validity is exported for use in other layouts.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { CalendarDays, TicketPercent } from 'lucide-react'
import type { ReactNode } from 'react'

import { formatTanggal } from '@/core/dates'
import { formatRupiah } from '@/core/format'
import { getTenantToday } from '@/core/time'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading, Spinner } from '@/ui/feedback/Feedback'

import { isExpired, type CoopVoucher } from './rules'

type Props = {
  vouchers: UseQueryResult<CoopVoucher[]>
  emptyMessage: string
  /**
   * Called once per voucher for what stands at the end of its card. With false or nothing given,
   * that place stays empty, so a caller can write a condition in front of the function.
   */
  actions?: false | ((voucher: CoopVoucher) => ReactNode)
}

export function CoopVoucherMobileDeck({ vouchers, emptyMessage, actions }: Props) {
  // True just when the first load failed. If a later refresh fails, the vouchers already read stay
  // on the screen.
  if (vouchers.isLoadingError) return <Reading query={vouchers} name="Voucher" />
  if (!vouchers.data) return <Spinner text="Memuat data voucher..." />
  if (!vouchers.data.length) return <Notice icon={TicketPercent} title={emptyMessage} />
  return (
    <ul className="divide-y">
      {vouchers.data.map((voucher) => (
        <li key={voucher.id} className="px-3 py-2.5">
          <div className="flex items-start justify-between gap-2">
            <Badge variant="primary" className="font-mono text-sm break-all whitespace-normal">
              {voucher.code}
            </Badge>
            <p className="shrink-0 text-right">
              <b className="block font-semibold">{formatRupiah(voucher.discount)}</b>
              <span className="text-xs text-muted">Potongan Belanja</span>
            </p>
          </div>
          {voucher.description && <p className="line-clamp-2">{voucher.description}</p>}
          <div className="flex items-center gap-1.5 text-sm text-muted">
            <CalendarDays size={14} aria-hidden />
            <span className="grow">
              <Validity voucher={voucher} />
            </span>
            {actions && actions(voucher)}
          </div>
        </li>
      ))}
    </ul>
  )
}

/**
 * A voucher without an end date is shown as valid forever. Expiry is judged by the tenant's date,
 * not the device's.
 */
export const Validity = ({ voucher }: { voucher: CoopVoucher }) => (
  <>
    {voucher.validUntil ? `Berlaku s/d ${formatTanggal(voucher.validUntil)}` : 'Berlaku Selamanya'}{' '}
    {isExpired(voucher, getTenantToday()) && <Badge variant="danger">Kedaluwarsa</Badge>}
  </>
)
