import type { ComponentProps } from 'react'

import { mergeClassNames } from '@/ui/theme/classNames'

/** Holds the place of what is being loaded; as large as that will be. */
export const Skeleton = ({ className, ...block }: ComponentProps<'div'>) => (
  <div aria-hidden {...block} className={mergeClassNames('animate-pulse rounded-sm bg-neutral-soft', className)} />
)
