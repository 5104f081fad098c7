/*
 * Turns a period's status and dates into the text and badges shown on the SHU screens.
 */
import { formatTenantDateTime } from '@/core/dates'
import { dayOf } from '@/core/records'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import { isClosed, type ShuPeriod } from './rules'

const looks: Record<string, [BadgeVariant, string]> = {
  DRAFT: ['blue', 'Draf'],
  APPROVED: ['amber', 'Disahkan, belum dibagikan'],
  DISTRIBUTED: ['neutral', 'Sudah dibagikan'],
}

export function PeriodStatus({ status, isActive }: Pick<ShuPeriod, 'status'> & { isActive?: boolean }) {
  // A status missing from the table is shown as it came, in blue, so a new one stays visible
  // instead of breaking the destructuring.
  const [variant, label] = looks[status] ?? ['blue', status]
  return (
    <span className="inline-flex flex-wrap gap-1">
      <Badge variant={variant}>{label}</Badge>
      {isActive && !isClosed({ status }) && <Badge variant="success">AKTIF BERJALAN</Badge>}
    </span>
  )
}

export const periodDays = ({ startDate, endDate }: ShuPeriod) =>
  `${formatTenantDateTime(dayOf(startDate))} – ${formatTenantDateTime(dayOf(endDate))}`
