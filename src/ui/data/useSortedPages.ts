import { useQuery, type QueryKey, type UseQueryOptions } from '@tanstack/react-query'
import { useMemo } from 'react'

import { useLiveQuery } from '@/core/live'
import { pageOf } from '@/core/records'
import type { List } from '@/core/request'

import { sortRows, useSort } from './sorting'

type Page = { page: number; limit: number }

type Reads<Row, Filter, PageKey extends QueryKey, WholeKey extends QueryKey> = {
  list: (filter: Filter) => UseQueryOptions<List<Row>, Error, List<Row>, PageKey>
  whole: (filter: Omit<Filter, 'page'>) => UseQueryOptions<Row[], Error, Row[], WholeKey>
}

/**
 * A list that the server pages but cannot sort. It is read page by page until a column is sorted; from then on all
 * pages of the filter are read once, and sorted and paged here.
 */
export function useSortedPages<Row, Filter extends Partial<Page>, PageKey extends QueryKey, WholeKey extends QueryKey>(
  queries: Reads<Row, Filter, PageKey, WholeKey>,
  filter: NoInfer<Filter> & Page,
  { enabled = true } = {},
) {
  const { sort, sorting } = useSort<Row>()
  const { page, limit, ...narrowing } = filter
  // An event reads the whole family again, the sorted list too.
  const paged = useLiveQuery({ ...queries.list(filter), enabled: enabled && !sort })
  const whole = useQuery({
    ...queries.whole(narrowing as Omit<Filter, 'page'>),
    enabled: enabled && !!sort,
    staleTime: 0, // the pickers keep the same list for minutes
  })
  const sorted = useMemo(
    () => sort && whole.data && pageOf<Row>({ page, limit })(sortRows(whole.data, sort)),
    [sort, whole.data, page, limit],
  )

  const { isError, error, isFetching, refetch } = sort ? whole : paged
  // The rows on screen stay, dimmed, while all pages are on their way.
  const isWaiting = !!sort && !sorted && !isError
  return {
    /** For `Table`'s `data`. */
    list: {
      data: !sort || isWaiting ? paged.data : sorted,
      isPlaceholderData: sort ? isWaiting : paged.isPlaceholderData,
      isError,
      error,
      isFetching,
      refetch,
    },
    /** For `Table`. */
    sorting,
  }
}
