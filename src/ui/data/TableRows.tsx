/*
 * Draws the rows that `Table` hands over, already filtered and sorted: `Lines` as a table, `Cards`
 * as a list. Both begin with a part of the rows and let `useGrowing` add the others, with an empty
 * element after the last row as its mark until all are drawn. Both also share the key of a row
 * between React and the selection, and the handling of presses. Cell contents come from `content`,
 * which the fallback card uses as well. Sorting is only asked for here, through `onSort`; the new
 * order comes back with the next `rows`.
 */
import clsx from 'clsx'
import { ArrowDown, ArrowUp, ArrowUpDown } from 'lucide-react'
import type { KeyboardEvent, ReactNode } from 'react'

import { mergeClassNames } from '@/ui/theme/classNames'

import { fieldText, rowKeyOf, useGrowing } from './rows'
import type { Selection } from './selection'
import type { SortOrder } from './sorting'
import type { TableColumn, TableLayout } from './Table'
import { openOnTap } from './tap'
import { useHeadInView } from './useHeadInView'

type RowsProps<Row> = TableLayout<Row> & {
  rows: readonly Row[]
  /**
   * Which arrow the head shows. The rows are not sorted by it here, and `Cards`, which has no
   * head, does not read it.
   */
  sort?: { key: string; order: SortOrder }
  /** Without it, no column can be sorted. */
  onSort?: (key: string, order: SortOrder) => void
  selection: Selection<Row>
}

/**
 * Without a handler this is `undefined`, which adds nothing when spread: the row then takes no
 * focus and no presses.
 */
const rowPress = <Row,>(row: Row, onPress?: (row: Row) => void) =>
  onPress && {
    tabIndex: 0,
    ...openOnTap(() => onPress(row)),
    onKeyDown: ({ key, target, currentTarget }: KeyboardEvent) => {
      // Key events rise from the buttons in the row, too. Without the comparison, Enter on one of
      // them would also open the row.
      if (key === 'Enter' && target === currentTarget) onPress(row)
    },
  }

/**
 * Left needs no class, since the table itself is aligned left.
 */
const alignment = { left: '', center: 'text-center', right: 'text-right' }

/** The column that names a row: the first, unless that only counts the rows. */
const namingPlace = ([first, second]: { label?: ReactNode }[]) =>
  second && typeof first?.label === 'string' && /^(No\.?|#)$/i.test(first.label) ? 1 : 0

/** On wide screens. */
export function Lines<Row extends object>(props: RowsProps<Row>) {
  const { rows, columns, actions, rowKey = rowKeyOf, className, compact, hoverable = true, sort, onSort } = props
  const { onRowClick, rowClassName, selection } = props
  const { frame, isTooWide, top } = useHeadInView()
  // 60 rows to begin with; `Cards` makes do with 15.
  const { count, isComplete, end } = useGrowing(rows, 60)
  const naming = namingPlace(columns)
  // Used for head and body alike, so that a column has the same width and alignment in both. The
  // `className` here is the column's and hides the table's. A first column that only counts
  // shrinks to its content; one that names the row takes two fifths and is cut off, unless it
  // brings its own class.
  const cell = ({ align = 'left', className }: TableColumn<Row>, position: number) =>
    mergeClassNames(
      'px-3 py-1 whitespace-nowrap',
      // The name gets the width that the others leave.
      position === 0 && !className && (naming ? 'w-px' : 'w-2/5 max-w-0 min-w-40 truncate'),
      alignment[align],
      className,
    )
  return (
    <div ref={frame} className={clsx(isTooWide && 'max-h-[calc(100dvh-9rem)] overflow-auto print:max-h-none')}>
      <table className={mergeClassNames('w-full text-left text-base', compact && 'text-sm', className)}>
        <thead
          style={{ top }}
          className="sticky z-10 bg-sunken text-sm text-muted shadow-[inset_0_-1px_var(--color-line)] print:static"
        >
          <tr className="h-9">
            {selection && <th className="w-px pl-3 print:hidden">{selection.all}</th>}
            {columns.map((column, i) => {
              // Undefined for all columns but the sorted one, which leaves out `aria-sort` and
              // gives the button its neutral arrow.
              const order = sort?.key === column.key ? sort.order : undefined
              return (
                <th
                  key={column.key}
                  aria-sort={order && (order === 'asc' ? 'ascending' : 'descending')}
                  className={mergeClassNames(cell(column, i), 'font-medium')}
                >
                  {column.sortable && onSort ? (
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
              <th className="sticky right-0 bg-sunken shadow-[inset_0_-1px_var(--color-line)] print:hidden">
                <span className="sr-only">Aksi</span>
              </th>
            )}
          </tr>
        </thead>
        <tbody className="divide-y">
          {rows.slice(0, count).map((row, index) => {
            // The selection knows rows by this key, so it has to stay the same when the rows are
            // sorted or filtered. A `rowKey` built from the index would move the selection to
            // another record.
            const key = rowKey(row, index)
            return (
              <tr
                key={key}
                {...rowPress(row, onRowClick)}
                className={mergeClassNames(
                  'bg-surface',
                  compact ? 'h-9' : 'h-row',
                  hoverable && 'hover:bg-hover',
                  rowClassName?.(row),
                  selection?.has(key) && 'bg-pick-soft hover:bg-pick-soft',
                  onRowClick && 'cursor-pointer',
                )}
              >
                {selection && <td className="pl-3 print:hidden">{selection.one(key, row)}</td>}
                {columns.map((column, i) => {
                  // The class list also decides about the title below: a column whose own class
                  // has `truncate` gets one, too, as long as it shows plain text.
                  const look = mergeClassNames(cell(column, i), i === naming && 'font-medium')
                  const shown = content(column, row, index)
                  // What is cut off is read by pointing at it.
                  const title = look.includes('truncate') && typeof shown === 'string' ? shown : undefined
                  return (
                    <td key={column.key} className={look} title={title}>
                      {shown}
                    </td>
                  )
                })}
                {actions && (
                  // In reach also while a wide table is scrolled sideways.
                  <td className="sticky right-0 bg-inherit px-2 print:hidden">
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

/**
 * There is no way back to unsorted: no order leads to `asc`, `asc` to `desc`, and `desc` to `asc`
 * again.
 */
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

/**
 * The types tie a value to its column's key, which is lost once columns of all kinds go through
 * one function; hence the casts.
 */
function content<Row extends object>({ key, render }: TableColumn<Row>, row: Row, index: number) {
  if (!render) return fieldText(row, key)
  // For a column without a field, such as one whose key begins with `_`, this is normally
  // undefined, and `render` works from the row.
  const value = (row as Record<string, unknown>)[key]
  return (render as (value: unknown, row: Row, index: number) => ReactNode)(value, row, index)
}

/** On phones. */
export function Cards<Row extends object>(props: RowsProps<Row>) {
  // The default is built from the columns on each render, but `card` is called as a plain function
  // and not mounted as a component, so no state is lost by that.
  const { rows, columns, card = fallbackCard(columns), actions, rowKey = rowKeyOf, onRowClick, rowClassName } = props
  const { selection } = props
  const { count, isComplete, end } = useGrowing(rows, 15)
  return (
    <>
      <ul className="divide-y">
        {rows.slice(0, count).map((row, index) => {
          // The same key as in `Lines`, so a selection holds when the screen changes between the
          // two. A selected card gets the selection's colour in place of `rowClassName`, while a
          // table row is given both.
          const key = rowKey(row, index)
          return (
            <li
              key={key}
              {...rowPress(row, onRowClick)}
              className={clsx(
                'flex min-h-row items-center gap-3 px-gutter py-2',
                selection?.has(key) ? 'bg-pick-soft' : rowClassName?.(row),
              )}
            >
              {selection?.one(key, row)}
              <div className="min-w-0 grow">{card(row)}</div>
              {actions && <TableActions className="-mx-2 shrink-0 empty:hidden">{actions(row)}</TableActions>}
            </li>
          )
        })}
      </ul>
      {!isComplete && <div ref={end} />}
    </>
  )
}

/** Where a screen has no card of its own: the name, and the other columns below it. */
const fallbackCard = <Row extends object>(columns: TableColumn<Row>[]) =>
  function Card(row: Row) {
    // With the columns No, Nama and Kelas the slice drops No, Nama becomes the heading and Kelas
    // goes below. With no columns at all, `first` is undefined and the heading stays empty.
    const [first, ...others] = columns.slice(namingPlace(columns))
    // A card is not told its place in the list, so each `render` gets 0 as its index, whichever
    // row it draws.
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

type CellProps = { className?: string; children?: ReactNode }

/** Lays out what stands side by side in a cell. */
export const TableCell = ({ className, children }: CellProps) => (
  <div className={mergeClassNames('flex items-center', className)}>{children}</div>
)

/** The buttons of a row. */
export const TableActions = ({ className, children }: CellProps) => (
  <div className={mergeClassNames('flex items-center gap-2', className)}>{children}</div>
)
