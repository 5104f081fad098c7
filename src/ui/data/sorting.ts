import { useState } from 'react'

import { naturalCompare } from '@/core/order'

import { plainText } from './rows'

export type SortOrder = 'asc' | 'desc'

type Sort<Row> = { key: string; order: SortOrder; sortValue?: (row: Row) => unknown }

/** The sorted column of a list that is sorted before it is cut into pages. */
export function useSort<Row>() {
  const [sort, setSort] = useState<Sort<Row>>()
  return {
    sort,
    /** For `Table`. */
    sorting: {
      sortBy: sort?.key,
      sortOrder: sort?.order,
      onSort: (key: string, order: SortOrder, sortValue?: (row: Row) => unknown) => setSort({ key, order, sortValue }),
    },
  }
}

/** Sorts numbers as numbers and words as people do. Whatever is missing comes last in either order. */
export function sortRows<Row>(
  rows: readonly Row[],
  { key, order, sortValue: valueOf = (row) => (row as Record<string, unknown>)[key] }: Sort<Row>,
): Row[] {
  const isMissing = (value: unknown) => value === null || value === undefined || value === ''
  const turn = order === 'asc' ? 1 : -1
  return [...rows].sort((one, other) => {
    const [a, b] = [valueOf(one), valueOf(other)]
    if (isMissing(a) || isMissing(b)) return Number(isMissing(a)) - Number(isMissing(b))
    if (typeof a === 'number' && typeof b === 'number') return (a - b) * turn
    return naturalCompare(textOf(a), textOf(b)) * turn
  })
}

/** Of a record within the row, such as its class, the first text names it. */
const textOf = (value: unknown) =>
  plainText(typeof value === 'object' ? Object.entries(value ?? {}).find(isName)?.[1] : value)

const isName = ([field, value]: [string, unknown]) => field !== 'id' && typeof value === 'string'
