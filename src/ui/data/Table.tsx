import clsx from 'clsx'
import { useMemo, useState, type ReactNode } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { AppButton } from '@/ui/controls/AppButton'

import { Pagination, useTopOfPage, type TablePagination } from './Pagination'
import { ListState, NO_DATA, readList, type ListData } from './rows'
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
  /** The first one names the row. */
  columns: TableColumn<Row>[]
  /** What a phone shows in place of a table row: the name, one line below, badges for exceptions. */
  card?: (row: Row) => ReactNode
  /** Buttons at the end of a row. */
  actions?: false | ((row: Row) => ReactNode)
  rowKey?: (row: Row, index: number) => string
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
  onLimitChange?: (size: number) => void
  itemsPerPage?: number
  sortBy?: string
  sortOrder?: SortOrder
  /** Without it, the table sorts the rows that it has. */
  onSort?: (key: string, order: SortOrder) => void
  toolbarLeft?: ReactNode
  toolbarRight?: ReactNode
}

/** A list of records in all its states: a table on wide screens, cards on phones. It needs no second list beside it. */
export function Table<Row extends object>(props: Props<Row>) {
  const { name = 'Data', emptyMessage = NO_DATA, bulkActions, toolbarLeft, toolbarRight, ...rest } = props
  const { data, matches, pagination, onPageChange, onLimitChange, itemsPerPage, sortBy, sortOrder, onSort, ...layout } =
    rest
  const [ownSort, setOwnSort] = useState<{ key: string; order: SortOrder }>()
  const sort = onSort ? sortBy && { key: sortBy, order: sortOrder ?? 'asc' } : ownSort
  const read = readList(data, props.isLoading || props.loading)
  const list = matches ? { ...read, rows: read.rows.filter(matches) } : read
  const sortValue = props.columns.find(({ key }) => key === ownSort?.key)?.sortValue
  const rows = useMemo(
    () => (ownSort ? sortRows(list.rows, ownSort, sortValue) : list.rows),
    [list.rows, ownSort, sortValue],
  )
  const Rows = useIsMobile() ? Cards : Lines

  const { page } = list
  const paging =
    pagination ??
    (page && { currentPage: page.page, totalPages: page.pages, itemsPerPage, onPageChange, onLimitChange }) ??
    (matches && { currentPage: 1, totalPages: 1 })
  const top = useTopOfPage(paging?.currentPage)
  const selected = props.selectedRowKeys ?? []
  return (
    <div ref={top} className="min-w-0">
      {(toolbarLeft || toolbarRight) && (
        <div className="flex flex-wrap items-center gap-2 border-b px-gutter py-2.5 lg:px-2.5 print:hidden">
          {toolbarLeft}
          <div className="ml-auto flex flex-wrap items-center gap-2 empty:hidden">{toolbarRight}</div>
        </div>
      )}
      {selected.length > 0 && (
        <div
          role="status"
          className="flex min-h-11 flex-wrap items-center gap-x-4 gap-y-1 border-b border-pick-line bg-pick-soft px-gutter py-1 text-base font-semibold text-pick-ink lg:px-3"
        >
          {selected.length} {name.toLowerCase()} dipilih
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
            onSort={onSort ?? ((key, order) => setOwnSort({ key, order }))}
          />
        </div>
        {paging && <Pagination {...paging} total={pagination?.totalItems ?? page?.total ?? rows.length} />}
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
