/*
 * Turns an asset's condition into plain text or a coloured badge, taking the broken count before
 * the condition code.
 */
import { assetConditions, labelIn, type Asset } from '@/facilities/rules'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

const colours: Record<string, BadgeVariant> = { BAIK: 'green', RUSAK: 'red', PERBAIKAN: 'orange' }

/** Only an exception stands out in a list. */
export function ConditionBadge({ kondisi, rusak, asCode }: Pick<Asset, 'kondisi' | 'rusak'> & { asCode?: boolean }) {
  // With `rusak` 2 this reads "2 unit rusak", even under `asCode`; 0 falls through.
  if (kondisi === 'BAIK' && rusak) return <Badge variant="red">{rusak} unit rusak</Badge>
  if (kondisi === 'BAIK' && !asCode)
    return <span className="text-sm text-muted">{labelIn(assetConditions, kondisi)}</span>
  return <Badge variant={colours[kondisi]}>{asCode ? kondisi : labelIn(assetConditions, kondisi)}</Badge>
}
