import { useMemo } from 'react'

import { pageOf } from '@/core/records'

import { sortRows, useSort } from './sorting'

/**
 * A long list that comes whole, sorted and cut into pages here. `all` is every row in the order shown; `inOrder` gives that
 * order to rows that an export has read anew.
 */
export function useCutPages<Row>(rows: Row[] | undefined, { page, limit }: { page: number; limit: number }) {
  const { sort, sorting } = useSort<Row>()
  const all = useMemo(() => (rows && sort ? sortRows(rows, sort) : rows), [rows, sort])
  const shown = useMemo(() => all && pageOf<Row>({ page, limit })(all), [all, page, limit])
  const inOrder = (others: Row[]) => (sort ? sortRows(others, sort) : others)
  return { all, inOrder, shown, sorting }
}
