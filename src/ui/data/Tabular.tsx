/*
 * Draws one of three things: a box with a spinner, a box with the empty message, or a plain table
 * of all the rows. A cell shows what its column's `render` returns, else the row's field of that
 * key as text. It holds no state, so what is on screen follows from the props alone. The cast at
 * the end gives back the row type, which `memo` would otherwise lose.
 */
import clsx from 'clsx'
import { Inbox, LoaderCircle } from 'lucide-react'
import { memo, type ReactNode } from 'react'

import { mergeClassNames } from '@/ui/theme/classNames'

import { fieldText, NO_DATA, rowKeyOf } from './rows'

export type TabularColumn<Row> = {
  /**
   * Also the React key of the header and of the cells, so two columns must not share one, even
   * when both have a `render`.
   */
  key: string
  label: ReactNode
  align?: 'left' | 'center' | 'right'
  /** Unlike a column of `Table`, it is not handed the field's value. */
  render?: (row: Row, index: number) => ReactNode
  className?: string
  headerClassName?: string
}

type Props<Row> = {
  columns: TabularColumn<Row>[]
  data: readonly Row[]
  loading?: boolean
  emptyMessage?: ReactNode
  /**
   * Must differ between rows. By default it is the row's `id`, else its `key`, else its position.
   */
  rowKey?: (row: Row, index: number) => string | number
  className?: string
  compact?: boolean
}

const alignment = { left: 'text-left', center: 'text-center', right: 'text-right' }

/** A light table for panels: all its rows at once, without sorting or pages. */
export const Tabular = memo(function Tabular<Row>(props: Props<Row>) {
  const { columns, data, loading, emptyMessage = NO_DATA, rowKey = rowKeyOf, className, compact } = props
  // Comes before the check for rows: while loading, even rows at hand give way to the spinner.
  if (loading) {
    return (
      <Box>
        <LoaderCircle className="size-8 animate-spin text-work-mark" aria-hidden /> Memuat data...
      </Box>
    )
  }
  if (data.length === 0) {
    return (
      <Box>
        <Inbox className="size-8" aria-hidden /> {emptyMessage}
      </Box>
    )
  }
  // Shared by header and body cells, so that both keep the same padding.
  const space = compact ? 'px-2 py-1' : 'px-4 py-3'
  return (
    <div className={mergeClassNames('overflow-x-auto', className)}>
      <table className="w-full text-base">
        <thead className={clsx('border-b bg-sunken font-bold text-muted uppercase', compact ? 'text-2xs' : 'text-xs')}>
          <tr>
            {columns.map(({ key, label, align = 'left', headerClassName }) => (
              <th key={key} className={mergeClassNames(space, alignment[align], headerClassName)}>
                {label}
              </th>
            ))}
          </tr>
        </thead>
        <tbody className="divide-y">
          {data.map((row, index) => (
            <tr key={rowKey(row, index)} className="hover:bg-hover">
              {columns.map(({ key, align = 'left', render, className: cell }) => (
                <td key={key} className={mergeClassNames(space, alignment[align], cell)}>
                  {render ? render(row, index) : fieldText(row, key)}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}) as <Row>(props: Props<Row>) => ReactNode

const Box = ({ children }: { children: ReactNode }) => (
  <div role="status" className="grid h-64 place-content-center justify-items-center gap-3 text-base text-muted">
    {children}
  </div>
)
