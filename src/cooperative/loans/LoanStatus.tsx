/*
 * Gives a loan's status as a badge, with the reason below it if it was rejected, and supplies the
 * short date format that other loan views share.
 */
import { formatTanggal } from '@/core/dates'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import type { CoopLoan } from './rules'

/** `05 Des 2026` */
export const shortDate = (date?: string | null) => formatTanggal(date, { day: '2-digit' })

/**
 * A status without an entry, such as PENDING, falls back to `warning`.
 */
const colours: Record<string, BadgeVariant> = { APPROVED: 'info', PAID: 'success', REJECTED: 'destructive' }

export const LoanStatus = ({
  loan: { status, rejectionReason },
}: {
  loan: Pick<CoopLoan, 'status' | 'rejectionReason'>
}) => (
  <>
    <Badge variant={colours[status] ?? 'warning'}>{status}</Badge>
    {status === 'REJECTED' && rejectionReason && (
      <span title={rejectionReason} className="block max-w-40 truncate text-xs text-muted">
        Alasan: {rejectionReason}
      </span>
    )}
  </>
)
