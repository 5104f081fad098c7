import type { ReactNode } from 'react'

import { Badge } from '@/ui/feedback/Badge'

import { DENAH_TINGKAT_STYLES, gradeName } from './rules'

type Props = { tingkat?: number | null; className?: string; children?: ReactNode }

/** Something in a grade's colour; without content, the grade's tag. */
export const GradeBadge = ({ tingkat, className, children = tingkat && `Tk. ${gradeName(tingkat)}` }: Props) =>
  !!children && (
    <Badge variant={DENAH_TINGKAT_STYLES[tingkat ?? 0]?.badge} className={className}>
      {children}
    </Badge>
  )
