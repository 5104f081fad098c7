/*
 * Renders one stock count as a short block: its number with a status badge, its date and number of
 * goods, and a warning when counted goods differ. The wrappers are spans because ProductOpnameTab
 * places the block inside a button.
 */
import { formatCoopMoment } from '@/cooperative/rules'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import { differingCount, type CoopOpname } from './rules'

const statuses: Record<string, [label: string, tone: BadgeVariant]> = {
  DRAFT: ['DRAFT AUDIT', 'amber'],
  COMPLETED: ['SELESAI', 'green'],
}

export function OpnameSummary({ count }: { count: CoopOpname }) {
  // A status missing from the table still gets a badge, with its raw text in the neutral tone.
  const [label, tone] = statuses[count.status] ?? [count.status, 'neutral']
  // At 0 the warning line is left out altogether.
  const differing = differingCount(count)
  return (
    <span className="grid">
      <span className="flex flex-wrap items-center gap-x-2">
        <span className="font-mono font-semibold">{count.opnameNumber}</span>
        <Badge variant={tone}>{label}</Badge>
      </span>
      <span className="text-sm text-muted">
        {formatCoopMoment(count.date)} · {count.items.length} barang
      </span>
      {differing > 0 && <span className="text-sm text-warning-ink">{differing} barang ada selisih fisik</span>}
    </span>
  )
}
