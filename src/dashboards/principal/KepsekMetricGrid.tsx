/*
 * Draws a row of figures for the principal's tabs, one column per item, in a card that also
 * reports a failed read above them.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'

import { type Hue, tiles } from '@/navigation/rules'
import { HubBentoGrid } from '@/ui/cards/Hub'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Card } from '@/ui/frame/Page'

type Metric = {
  label: string
  value: string
  subtitle?: string
  badge?: ReactNode
  icon: LucideIcon
  color: Hue
  onClick?: () => void
}
type Props = { items: Metric[]; /** What the figures are read from. */ reads: UseQueryResult[] }

/**
 * `label` becomes both title and cell id, so two items in one grid need different labels.
 */
export function KepsekMetricGrid({ items, reads }: Props) {
  // Takes the first failed read in the order of `reads`; later failures stay unreported until that
  // one recovers.
  const failed = reads.find(({ isError }) => isError)
  return (
    <Card>
      {failed && <FailedRead query={failed} name="Sebagian angka" />}
      <HubBentoGrid
        columns={items.length}
        cells={items.map(({ label, subtitle, color, ...cell }) => ({
          ...cell,
          id: label,
          title: label,
          subtext: subtitle,
          iconColorClass: tiles[color],
        }))}
      />
    </Card>
  )
}
