import { assetConditions, labelIn } from '@/facilities/rules'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

const colours: Record<string, BadgeVariant> = { BAIK: 'green', RUSAK: 'red', PERBAIKAN: 'orange' }

export const ConditionBadge = ({ kondisi, asCode }: { kondisi: string; asCode?: boolean }) => (
  <Badge variant={colours[kondisi]}>{asCode ? kondisi : labelIn(assetConditions, kondisi)}</Badge>
)
