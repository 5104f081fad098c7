/*
 * Draws rows against columns as checkboxes, where a cell is ticked if the row's codes include the
 * column's code. It holds no ticks itself: a click builds the row's complete new list and hands it
 * to the parent, which must pass the changed codes back in for the tick to show. Long lists are
 * drawn piece by piece, and each row is memoized so that a change in one needn't redraw the
 * others.
 */
import clsx from 'clsx'
import type { LucideIcon } from 'lucide-react'
import { memo, type ReactNode } from 'react'

import { Checkbox } from '@/ui/controls/Checkbox'
import { useGrowing } from '@/ui/data/rows'

import { CodeWord } from './CodeWord'
import { LockedRow } from './LockedRow'
import { RowName } from './RowName'
import type { RowTicks } from './ticks'

/**
 * The id tells columns apart, as the code may repeat. Columns with the same code are ticked and
 * cleared together, because a cell looks only at the code.
 */
type TickColumn = {
  id: string
  title: string
  /** What a tick in the column grants. Two columns may grant the same, and one may have nothing to grant. */
  code: string | null
  hint?: string
}

type TickRow = {
  id: string
  name: string
  note?: string
  school?: string
  icon?: LucideIcon
  /** How deep it lies below others. */
  depth?: number
  /** The codes it has. Unknown when they could not be read: the row is then locked. */
  codes?: string[]
  /**
   * The row's unsaved changes; a cell whose code is in here is marked as changed.
   */
  ticks?: RowTicks
  /** What a tick is still short of, by column. */
  needs?: ReadonlyMap<string, string>
}

type Props = {
  heading: string
  columns: TickColumn[]
  rows: TickRow[]
  /** Is handed the row's whole new list. */
  onChange: (id: string, codes: string[]) => void
  /** A row's own button. */
  action?: (id: string) => ReactNode
  onRetry?: () => void
}

const edge = 'border-r-2 border-r-neutral-line'
/**
 * Sticks to the left edge above the tick cells. Its z-10 is below the head's z-20, so names pass
 * under the head when scrolling down.
 */
const nameCell = `sticky left-0 z-10 w-72 min-w-40 max-w-[50vw] px-3 text-left max-lg:pr-1 ${edge}`

/** A grid of plain ticks. Head and names stay in view. */
export function TickTable({ heading, columns, rows, onChange, action, onRetry }: Props) {
  // Only the first count rows are drawn. While some are left, a one-pixel element carrying the end
  // ref lies below the table.
  const { count, isComplete, end } = useGrowing(rows, 25)
  // The borders are separate, with no spacing, because collapsed borders don't travel with sticky
  // cells.
  return (
    <div className="max-h-[70dvh] overflow-auto overscroll-x-contain">
      <table className="w-full border-separate border-spacing-0 text-sm">
        <thead className="sticky top-0 z-20 text-muted">
          <tr>
            <th className={`${nameCell} border-b bg-sunken py-2 font-medium`}>{heading}</th>
            {columns.map(({ id, title, hint }) => (
              <th
                key={id}
                title={hint}
                className="max-w-32 min-w-20 border-b bg-sunken px-2 py-2 text-center text-xs font-medium wrap-break-word"
              >
                <CodeWord>{title}</CodeWord>
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.slice(0, count).map((row, i) => (
            <Row
              key={row.id}
              {...row}
              columns={columns}
              isFifth={i % 5 === 4}
              onChange={onChange}
              action={action}
              onRetry={onRetry}
            />
          ))}
        </tbody>
      </table>
      {!isComplete && <div ref={end} className="h-px" />}
    </div>
  )
}

type RowProps = TickRow & Pick<Props, 'columns' | 'onChange' | 'action' | 'onRetry'> & { isFifth: boolean }

/**
 * The row's fields are spread into single props, so a new row object with the same values skips
 * the redraw. That works only while the parent keeps columns, codes and the callbacks identical.
 */
const Row = memo(function Row(props: RowProps) {
  const {
    id,
    name,
    note,
    school,
    icon: Icon,
    depth = 0,
    codes,
    ticks,
    needs,
    columns,
    isFifth,
    onChange,
    action,
    onRetry,
  } = props
  // Every fifth row gets a stronger line as a guide for the eye: those at index 4, 9, 14 and so
  // on.
  const line = clsx('border-b', isFifth && 'border-b-neutral-line')
  // Builds a new list and leaves the given one untouched. From ['a', 'b'], ticking 'c' gives ['a',
  // 'b', 'c'] and clearing 'a' gives ['b'].
  const change = (held: string[], code: string, isOn: boolean) =>
    onChange(id, isOn ? [...held, code] : held.filter((other) => other !== code))
  // An empty codes list still draws checkboxes, all clear; only missing codes give the single
  // locked cell across all columns. The text from needs is looked up by code, and appears only
  // under a tick that is set. A depth of 2 indents the name by 2.5rem, or 1.5rem on narrow
  // screens.
  return (
    <tr className="group">
      <th scope="row" className={`${line} ${nameCell} bg-surface py-1 font-normal group-hover:bg-hover`}>
        <div
          className="flex min-h-control-sm items-center gap-2 [--indent:1.25rem] max-lg:[--indent:0.75rem]"
          style={{ paddingLeft: `calc(${depth} * var(--indent))` }}
        >
          {Icon && <Icon className="size-4 shrink-0 text-muted max-lg:hidden" aria-hidden />}
          <RowName name={name} note={note} school={school} isPlain={depth > 0} />
          {action?.(id)}
        </div>
      </th>
      {codes ? (
        columns.map(({ id: column, title, code }) => (
          <td
            key={column}
            className={clsx(
              line,
              'px-1 py-1.5 text-center',
              code && ticks?.has(code) ? 'changed' : 'group-hover:bg-hover',
            )}
          >
            {code ? (
              <Checkbox
                className="mx-auto"
                aria-label={`${title}: ${name}`}
                checked={codes.includes(code)}
                onCheckedChange={(isOn) => change(codes, code, isOn)}
              />
            ) : (
              <span className="text-faint">-</span>
            )}
            {code && codes.includes(code) && needs?.has(code) && (
              <p className="mx-auto mt-1 max-w-32 text-xs text-warning-ink">{needs.get(code)}</p>
            )}
          </td>
        ))
      ) : (
        <td colSpan={columns.length} className={`${line} px-3`}>
          <LockedRow onRetry={onRetry} />
        </td>
      )}
    </tr>
  )
})
