/*
 * Coloured badges for a ticket's status and priority, shared by list and conversation. The last
 * branch catches unknown values: such a status reads "Selesai", such a priority turns green.
 */
import { Badge } from '@/ui/feedback/Badge'

import type { CoopTicket } from './rules'

export function StatusTag({ status }: Pick<CoopTicket, 'status'>) {
  if (status === 'OPEN') return <Badge variant="amber">Terbuka</Badge>
  return status === 'IN_PROGRESS' ? <Badge variant="blue">Diproses</Badge> : <Badge variant="green">Selesai</Badge>
}

export const PriorityTag = ({ priority }: Pick<CoopTicket, 'priority'>) => (
  <Badge variant={priority === 'HIGH' ? 'red' : priority === 'MEDIUM' ? 'amber' : 'green'}>{priority}</Badge>
)
