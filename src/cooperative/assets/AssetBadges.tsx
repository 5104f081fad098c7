/*
 * Shows an asset's condition and status as coloured badges, with texts and colours from the rule
 * tables.
 */
import { Badge } from '@/ui/feedback/Badge'

import { ASSET_CONDITIONS, ASSET_STATUSES, type CoopAsset } from './rules'

export function ConditionBadge({ condition }: Pick<CoopAsset, 'condition'>) {
  // A condition missing from the table is shown as `DISPOSED`.
  const { label, colour } = ASSET_CONDITIONS[condition] ?? ASSET_CONDITIONS.DISPOSED
  return <Badge variant={colour}>{label}</Badge>
}

/**
 * A status missing from the table shows its raw code, without a colour.
 */
export const StatusBadge = ({ status }: Pick<CoopAsset, 'status'>) => (
  <Badge variant={ASSET_STATUSES[status]?.colour}>{ASSET_STATUSES[status]?.label ?? status}</Badge>
)
