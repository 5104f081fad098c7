import clsx from 'clsx'
import { ArrowDown, ArrowUp, ArrowUpDown } from 'lucide-react'
import { useMemo, useState, type KeyboardEvent, type MouseEvent, type ReactNode } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { mergeClassNames } from '@/ui/theme/classNames'

import { Pagination, useTopOfPage, type TablePagination } from './Pagination'
import { fieldText, ListState, NO_DATA, readList, rowKeyOf, useGrowing, type ListData } from './rows'
import { sortRows, type SortOrder } from './sorting'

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

type Layout<Row> = Selection & {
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

type Props<Row> = Layout<Row> & {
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

type RowsProps<Row> = Layout<Row> & {
  rows: readonly Row[]
  sort?: { key: string; order: SortOrder }
  onSort: (key: string, order: SortOrder) => void
}

function useSelection<Row>(props: RowsProps<Row>) {
  const { rows, columns, rowKey = rowKeyOf, selectedRowKeys, onSelectedRowKeysChange } = props
  const selected = useMemo(() => new Set(selectedRowKeys), [selectedRowKeys])
  if (!onSelectedRowKeysChange) return undefined
  const keys = rows.map(rowKey)
  const count = keys.filter((key) => selected.has(key)).length
  const change = (changed: string[], isSelected: boolean) => {
    const others = [...selected].filter((key) => !changed.includes(key))
    onSelectedRowKeysChange(isSelected ? [...others, ...changed] : others)
  }
  return {
    all: (
      <Checkbox
        aria-label="Pilih semua"
        checked={count > 0 && (count === keys.length || 'indeterminate')}
        onCheckedChange={(isSelected) => change(keys, isSelected)}
      />
    ),
    has: (key: string) => selected.has(key),
    one: (key: string, row: Row) => (
      <Checkbox
        className="print:hidden"
        aria-label={`Pilih ${(columns[0] && fieldText(row, columns[0].key)) || 'baris'}`}
        checked={selected.has(key)}
        onCheckedChange={(isSelected) => change([key], isSelected)}
      />
    ),
  }
}

/** Of what a row's buttons open, events rise through React's tree, too. */
const rowPress = <Row,>(row: Row, onPress?: (row: Row) => void) =>
  onPress && {
    tabIndex: 0,
    onClick: ({ target, currentTarget }: MouseEvent) => {
      const isWithin = target instanceof Element && currentTarget.contains(target)
      if (isWithin && !target.closest('a, button, input, select, label')) onPress(row)
    },
    onKeyDown: ({ key, target, currentTarget }: KeyboardEvent) => {
      if (key === 'Enter' && target === currentTarget) onPress(row)
    },
  }

const alignment = { left: '', center: 'text-center', right: 'text-right' }

function Lines<Row extends object>(props: RowsProps<Row>) {
  const { rows, columns, actions, rowKey = rowKeyOf, className, compact, hoverable = true, sort, onSort } = props
  const { onRowClick, rowClassName } = props
  const selection = useSelection(props)
  const { count, isComplete, end } = useGrowing(rows, 60)
  const cell = ({ align = 'left', className }: TableColumn<Row>, position: number) =>
    mergeClassNames(
      'px-3 whitespace-nowrap',
      // The name gets the width that the others leave.
      position === 0 && !className && 'w-2/5 max-w-0 truncate',
      alignment[align],
      className,
    )
  return (
    <div className="overflow-x-auto">
      <table className={mergeClassNames('w-full text-left text-base', compact && 'text-sm', className)}>
        <thead className="border-b bg-sunken text-sm text-muted">
          <tr className="h-9">
            {selection && <th className="w-px pl-3 print:hidden">{selection.all}</th>}
            {columns.map((column, i) => {
              const order = sort?.key === column.key ? sort.order : undefined
              return (
                <th
                  key={column.key}
                  aria-sort={order && (order === 'asc' ? 'ascending' : 'descending')}
                  className={mergeClassNames(cell(column, i), 'font-medium')}
                >
                  {column.sortable ? (
                    <SortButton order={order} onSort={(next) => onSort(column.key, next)}>
                      {column.label}
                    </SortButton>
                  ) : (
                    column.label
                  )}
                </th>
              )
            })}
            {actions && (
              <th className="print:hidden">
                <span className="sr-only">Aksi</span>
              </th>
            )}
          </tr>
        </thead>
        <tbody className="divide-y">
          {rows.slice(0, count).map((row, index) => {
            const key = rowKey(row, index)
            return (
              <tr
                key={key}
                {...rowPress(row, onRowClick)}
                className={clsx(
                  compact ? 'h-9' : 'h-row',
                  selection?.has(key) ? 'bg-pick-soft' : [hoverable && 'hover:bg-hover', rowClassName?.(row)],
                  onRowClick && 'cursor-pointer',
                )}
              >
                {selection && <td className="pl-3 print:hidden">{selection.one(key, row)}</td>}
                {columns.map((column, i) => {
                  const look = mergeClassNames(cell(column, i), i === 0 && 'font-medium')
                  // What is cut off is read by pointing at it.
                  const title = !column.render && look.includes('truncate') ? fieldText(row, column.key) : undefined
                  return (
                    <td key={column.key} className={look} title={title}>
                      {content(column, row, index)}
                    </td>
                  )
                })}
                {actions && (
                  <td className="px-2 print:hidden">
                    <TableActions className="justify-end gap-0.5 touch:gap-2">{actions(row)}</TableActions>
                  </td>
                )}
              </tr>
            )
          })}
        </tbody>
      </table>
      {!isComplete && <div ref={end} />}
    </div>
  )
}

type SortProps = { order?: SortOrder; onSort: (order: SortOrder) => void; children: ReactNode }

function SortButton({ order, onSort, children }: SortProps) {
  const Arrow = order ? { asc: ArrowUp, desc: ArrowDown }[order] : ArrowUpDown
  return (
    <button
      type="button"
      className={clsx('group inline-flex items-center gap-1.5 font-medium hover:text-ink', order && 'text-ink')}
      onClick={() => onSort(order === 'asc' ? 'desc' : 'asc')}
    >
      {children}
      <Arrow className={clsx('size-3.5', !order && 'opacity-40 group-hover:opacity-100')} aria-hidden />
    </button>
  )
}

function content<Row extends object>({ key, render }: TableColumn<Row>, row: Row, index: number) {
  if (!render) return fieldText(row, key)
  const value = (row as Record<string, unknown>)[key]
  return (render as (value: unknown, row: Row, index: number) => ReactNode)(value, row, index)
}

function Cards<Row extends object>(props: RowsProps<Row>) {
  const { rows, columns, card = fallbackCard(columns), actions, rowKey = rowKeyOf, onRowClick, rowClassName } = props
  const selection = useSelection(props)
  const { count, isComplete, end } = useGrowing(rows, 15)
  return (
    <>
      {selection && (
        <div className="flex min-h-control items-center gap-3 border-b px-gutter text-sm text-muted print:hidden">
          {selection.all} Pilih semua
        </div>
      )}
      <ul className="divide-y">
        {rows.slice(0, count).map((row, index) => {
          const key = rowKey(row, index)
          return (
            <li
              key={key}
              {...rowPress(row, onRowClick)}
              className={clsx(
                'flex min-h-row items-center gap-3 px-gutter py-2.5',
                selection?.has(key) ? 'bg-pick-soft' : rowClassName?.(row),
              )}
            >
              {selection?.one(key, row)}
              <div className="min-w-0 grow">{card(row)}</div>
              {actions && <TableActions>{actions(row)}</TableActions>}
            </li>
          )
        })}
      </ul>
      {!isComplete && <div ref={end} />}
    </>
  )
}

/** Where a screen has no card of its own: the name, and the other columns below it. */
const fallbackCard = <Row extends object>([first, ...others]: TableColumn<Row>[]) =>
  function Card(row: Row) {
    return (
      <>
        <div className="font-semibold">{first && content(first, row, 0)}</div>
        <dl className="text-sm text-muted">
          {others.map((column) => (
            <div key={column.key} className="flex flex-wrap gap-x-1.5">
              <dt>{column.label}:</dt>
              <dd className="text-ink">{content(column, row, 0)}</dd>
            </div>
          ))}
        </dl>
      </>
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

type CellProps = { className?: string; children?: ReactNode }

/** Lays out what stands side by side in a cell. */
export const TableCell = ({ className, children }: CellProps) => (
  <div className={mergeClassNames('flex items-center', className)}>{children}</div>
)

/** The buttons of a row. */
export const TableActions = ({ className, children }: CellProps) => (
  <div className={mergeClassNames('flex items-center gap-2', className)}>{children}</div>
)
