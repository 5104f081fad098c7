import { useState } from 'react'

type Page = { page: number; limit: number }

/** What a register's list is narrowed to, and which page is shown. Any other search or filter begins at page 1. `begin` is what a link asks for. */
export function useListFilter<Filter extends object>(blank: Filter, limit = 25, begin: Partial<Filter> = {}) {
  const [filter, setFilter] = useState<Filter & Page>({ ...blank, ...begin, page: 1, limit })
  const narrow = (change: Partial<Filter> | Partial<Page>) => setFilter((old) => ({ ...old, page: 1, ...change }))
  return {
    filter,
    narrow,
    isNarrowed: Object.entries(blank).some(([name, value]) => filter[name as keyof Filter] !== value),
    clear: () => narrow(blank),
    /** For `Table`. */
    paging: {
      askedPage: filter.page,
      itemsPerPage: filter.limit,
      onPageChange: (page: number) => narrow({ page }),
      onLimitChange: (size: number) => narrow({ limit: size }),
    },
  }
}
