/*
 * Turns the status of a companion, the status of a report and a change in trend into badges: a
 * rule picks the pair of label and variant, and `Shown` draws it.
 */
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import { companionStatus, reportStatus, trendChange } from './rules'

export const Shown = ({ as: [label, look] }: { as: readonly [string, BadgeVariant] }) => (
  <Badge variant={look}>{label}</Badge>
)

export const PendampingStatusBadge = ({ status }: { status: string }) => <Shown as={companionStatus(status)} />
export const KegiatanStatusBadge = ({ status }: { status?: string | null }) => <Shown as={reportStatus(status)} />
export const TrendDeltaChip = ({ delta }: { delta?: number | null }) => <Shown as={trendChange(delta)} />
