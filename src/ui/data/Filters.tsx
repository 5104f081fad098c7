import type { ReactNode } from 'react'

import { useIsMobile } from '@/core/breakpoints'

import { MoreFilters } from './MoreFilters'

type Props = {
  /** How many of them narrow the list. */
  count: number
  onClear: () => void
  children: ReactNode
}

/** Beside the search box above a list. Phones have room for one button, which opens them. */
export const Filters = (props: Props) => (useIsMobile() ? <MoreFilters {...props} /> : props.children)
