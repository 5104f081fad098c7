import clsx from 'clsx'
import { useState, type ReactNode } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { inSentence } from '@/core/format'
import { AppButton } from '@/ui/controls/AppButton'
import { Toolbar } from '@/ui/frame/Page'

import { Pagination, useTopOfPage, type TablePagination } from './Pagination'
import { ListState, NO_DATA, readList, type ListData } from './rows'
import { selectionOf } from './selection'
import { sortRows, type SortOrder } from './sorting'
import { Cards, Lines } from './TableRows'

type ColumnOf<Row, Key extends string> = {
  /** The field that the column shows and sorts by, as it is or drawn by `render`. */
  key: Key
  label: ReactNode
  sortable?: boolean
  /** What the table sorts by where that is not the field itself, as in a column without one. */
  sortValue?: (row: Row) => unknown
  render?: (value: Key extends keyof Row ? Row[Key] : undefined, row: Row, index: number) => ReactNode
  /** Width and alignment of its cells. */
  className?: string
  align?: 'left' | 'center' | 'right'
  /** Seldom needed: `useColumns` shows it on demand. */
  isExtra?: boolean
}

/** A column without a field of its own has a key that begins with `_`, or one of the two well-known ones. */
type FreeKey = 'actions' | 'select' | `_${string}`

export type TableColumn<Row> = { [Key in (keyof Row & string) | FreeKey]: ColumnOf<Row, Key> }[
  | (keyof Row & string)
  | FreeKey]

type Selection = {
  /** Keys of the selected rows, those on other pages included. */
  selectedRowKeys?: string[]
  onSelectedRowKeysChange?: (keys: string[]) => void
}

export type TableLayout<Row> = Selection & {
  /** The first one names the row; after a running number ("No") the second. */
  columns: TableColumn<Row>[]
  /** What a phone shows in place of a table row: the name, one line below, badges for exceptions. */
  card?: (row: Row) => ReactNode
  /** Buttons at the end of a row. */
  actions?: false | ((row: Row) => ReactNode)
  rowKey?: (row: Row, index: number) => string
  /** What its check box calls a row, where the first column does not say it. */
  rowName?: (row: Row) => string
  /** A press on the row itself; its buttons and check box have their own. */
  onRowClick?: (row: Row) => void
  /** Makes a row stand out. */
  rowClassName?: (row: Row) => string | false | undefined
  className?: string
  compact?: boolean
  hoverable?: boolean
}

type Props<Row> = TableLayout<Row> & {
  /** The rows of the page, or the query itself, so that loading and failures are shown, too. */
  data: ListData<Row>
  /** Which rows are shown of a list that came whole. Below it stands how many they are. */
  matches?: (row: Row) => boolean
  /** What the rows are, as a failure names them. */
  name?: string
  loading?: boolean
  isLoading?: boolean
  /** A text, or a `Notice` that also says what to do next. */
  emptyMessage?: ReactNode
  /** What can be done with the selected rows. */
  bulkActions?: ReactNode
  pagination?: TablePagination
  /** Enough for a query whose answer says which page it is. */
  onPageChange?: (page: number) => void
  /** For the next step, while that page is on its way. */
  askedPage?: number
  onLimitChange?: (size: number) => void
  itemsPerPage?: number
  sortBy?: string
  sortOrder?: SortOrder
  /** Without it, the table sorts a list that it has whole, and none of several pages: `useSortedPages` does that. */
  onSort?: (key: string, order: SortOrder, sortValue?: (row: Row) => unknown) => void
  /** Search and filters. */
  toolbarLeft?: ReactNode
  /** `ListTools` and the next step. */
  toolbarRight?: ReactNode
}

/** A list of records in all its states: a table on wide screens, cards on phones. It needs no second list beside it. */
export function Table<Row extends object>(props: Props<Row>) {
  const { name = 'Data', emptyMessage = NO_DATA, bulkActions, toolbarLeft, toolbarRight, ...rest } = props
  const { data, matches, pagination, onPageChange, onLimitChange, itemsPerPage, sortBy, sortOrder, onSort, ...layout } =
    rest
  const [chosenSort, setOwnSort] = useState<{ key: string; order: SortOrder }>()
  const read = readList(data, props.isLoading || props.loading)
  const list = matches ? { ...read, rows: read.rows.filter(matches) } : read
  const { page } = list
  const paging =
    pagination ??
    (page && {
      currentPage: page.page,
      askedPage: props.askedPage,
      isStale: list.isStale,
      totalPages: page.pages,
      itemsPerPage,
      onPageChange,
      onLimitChange,
    }) ??
    (matches && { currentPage: 1, totalPages: 1 })

  // One page sorted by itself would look like the beginning of the sorted list.
  const isWhole = !paging || paging.totalPages <= 1
  const ownSort = isWhole ? chosenSort : undefined
  const sort = onSort ? sortBy && { key: sortBy, order: sortOrder ?? 'asc' } : ownSort
  const sortValueOf = (sorted?: string) => props.columns.find(({ key }) => key === sorted)?.sortValue
  const rows = ownSort ? sortRows(list.rows, { ...ownSort, sortValue: sortValueOf(ownSort.key) }) : list.rows
  function changeSort(key: string, order: SortOrder) {
    if (!onSort) return setOwnSort({ key, order })
    onSort(key, order, sortValueOf(key))
    onPageChange?.(1)
  }

  const isMobile = useIsMobile()
  const Rows = isMobile ? Cards : Lines
  const selection = selectionOf(rows, layout)
  const total = pagination?.totalItems ?? page?.total ?? rows.length
  // Cards have no head: what it would offer stands beside the tools.
  const head =
    isMobile &&
    rows.length > 0 &&
    (selection ? <>{selection.all} Semua</> : toolbarRight && `${total.toLocaleString('id-ID')} data`)
  const top = useTopOfPage(paging?.currentPage)
  const selected = props.selectedRowKeys ?? []
  return (
    <div ref={top} className="min-w-0">
      {(toolbarLeft || toolbarRight || head) && (
        <Toolbar lead={head} action={toolbarRight}>
          {toolbarLeft}
        </Toolbar>
      )}
      {selected.length > 0 && (
        <div
          role="status"
          className="flex min-h-11 flex-wrap items-center gap-x-4 gap-y-1 border-b border-pick-line bg-pick-soft px-gutter py-1 text-base font-semibold text-pick-ink lg:px-3"
        >
          {selected.length} {inSentence(name)} dipilih
          {bulkActions && (
            <div className="flex flex-wrap gap-2 border-pick-line sm:border-l sm:pl-4">{bulkActions}</div>
          )}
          <AppButton
            variant="ghost"
            size="sm"
            className="ml-auto text-pick-ink"
            onClick={() => props.onSelectedRowKeysChange?.([])}
          >
            Batalkan pilihan
          </AppButton>
        </div>
      )}
      <ListState list={list} name={name} emptyMessage={emptyMessage} loading={<Placeholder />}>
        <div className={clsx('transition-opacity', list.isStale && 'opacity-60')}>
          <Rows
            {...layout}
            rows={rows}
            sort={sort || undefined}
            selection={selection}
            onSort={onSort || isWhole ? changeSort : undefined}
          />
        </div>
        {paging && <Pagination {...paging} total={total} />}
      </ListState>
    </div>
  )
}

/** As tall as a full page, so that nothing jumps when the rows arrive. */
const Placeholder = () => (
  <div role="status" aria-label="Memuat data..." className="divide-y">
    {Array.from({ length: 11 }, (_, i) => (
      <div key={i} className="flex h-17 animate-pulse items-center justify-between px-gutter lg:h-row lg:px-3">
        <div className="h-3 rounded-sm bg-neutral-soft" style={{ width: `${30 + ((i * 7) % 5) * 5}%` }} />
        <div className="h-4 w-16 rounded-sm bg-neutral-soft" />
      </div>
    ))}
  </div>
)
