/*
 * Keeps the label, colour and icon of the loan statuses in one table, from which both the badge
 * and the choices of the status filter are drawn. A changed label thus shows in both places.
 */
import { ArrowUpRight, CircleCheck, CircleX, Clock, TriangleAlert, Undo2, type LucideIcon } from 'lucide-react'

import type { LoanStatus } from '@/facilities/rules'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

type Look = { label: string; colour: BadgeVariant; icon: LucideIcon }

/**
 * `satisfies` makes the compiler demand an entry for every `LoanStatus`, while the wider declared
 * type lets any string be looked up.
 */
const statuses: Record<string, Look> = {
  PENDING: { label: 'Menunggu', colour: 'amber', icon: Clock },
  APPROVED: { label: 'Disetujui', colour: 'blue', icon: CircleCheck },
  REJECTED: { label: 'Ditolak', colour: 'red', icon: CircleX },
  ACTIVE: { label: 'Dipinjam', colour: 'emerald', icon: ArrowUpRight },
  RETURNED: { label: 'Dikembalikan', colour: 'slate', icon: Undo2 },
  OVERDUE: { label: 'Terlambat', colour: 'rose', icon: TriangleAlert },
} satisfies Record<LoanStatus, Look>

/**
 * Keeps the order of the entries above, so moving an entry also moves its choice in the filter.
 */
export const loanStatusChoices = Object.entries(statuses).map(([value, { label }]) => ({ value, label }))

export function LoanStatusBadge({ status }: { status: string }) {
  // A status without an entry gives undefined: the badge then shows the raw text, with no icon and
  // no colour of its own.
  const known = statuses[status]
  return (
    <Badge variant={known?.colour}>
      {known && <known.icon aria-hidden />}
      {known?.label ?? status}
    </Badge>
  )
}
