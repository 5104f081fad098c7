import { useState } from 'react'

import { useListFilter } from '@/ui/data/useListFilter'

import type { ReportPeriod } from './rules'

/** A list's filter within the page's period. Another period begins at page 1, and keeps the rest. */
export function usePeriodFilter<Filter extends object>(period: ReportPeriod, blank: Filter) {
  const list = useListFilter(blank)
  const [known, setKnown] = useState(period)
  if (known !== period) {
    setKnown(period)
    list.narrow({ page: 1 })
  }
  return { ...list, filter: { ...list.filter, ...period } }
}
