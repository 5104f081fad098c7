import clsx from 'clsx'
import { Maximize2, Minimize2, Sheet } from 'lucide-react'
import { memo, useEffect, useMemo, useRef, useState, type ReactNode } from 'react'

import { IconButton } from '@/ui/controls/AppButton'
import { useLayer } from '@/ui/dialog/layers'
import { Badge } from '@/ui/feedback/Badge'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'
import { mergeClassNames } from '@/ui/theme/classNames'

import { ManyCells } from './SpreadsheetCellInput'
import { SpreadsheetRows } from './SpreadsheetRows'

export type SpreadsheetColumn<Row> = {
  key: string
  header: ReactNode
  subHeader?: ReactNode
  width?: string | number
  minWidth?: string | number
  maxWidth?: string | number
  align?: 'left' | 'center' | 'right'
  /** Stays in view while the sheet scrolls sideways, `freezeOffset` pixels from its left edge. */
  freeze?: 'left'
  freezeOffset?: number
  headerClassName?: string
  className?: string
  renderCell: (row: Row, rowIndex: number, columnIndex: number) => ReactNode
}

type SpreadsheetColumnGroup = {
  key: string
  title: ReactNode
  colSpan?: number
  className?: string
  badge?: string
  badgeClassName?: string
}

type Props<Row> = {
  data: readonly Row[]
  columns: SpreadsheetColumn<Row>[]
  columnGroups?: SpreadsheetColumnGroup[]
  rowKey: (row: Row, index: number) => string
  isLoading?: boolean
  emptyMessage?: ReactNode
  density?: 'compact' | 'comfortable'
  enableFullscreen?: boolean
  /** Grows with its rows while the page scrolls; otherwise the sheet itself scrolls. */
  autoHeight?: boolean
  maxContainerHeight?: string | number
  /** Rows full of buttons and text areas slow every key: only those near the view are drawn, also of a single class. */
  hasHeavyRows?: boolean
  headerTitle?: ReactNode
  headerActions?: ReactNode
  footerActions?: ReactNode
  className?: string
}

/** Above so many cells, scores are text until they take the focus. */
const MANY = 100
/** Above so many, only the rows near the view are drawn: a cell must not keep what may not be lost in its own state. */
const LARGE = 500

const sizeOf = (length: string | number = '100vw') => (typeof length === 'number' ? `${length}px` : length)

const alignment = { left: 'text-left', center: 'text-center', right: 'text-right' }

/** A table that is worked like a spreadsheet. Its cells are whatever the columns draw. */
export const SpreadsheetGridTable = memo(function SpreadsheetGridTable<Row>(props: Props<Row>) {
  const { data, columns, columnGroups = [], rowKey, isLoading, density = 'compact', className } = props
  const { emptyMessage = 'Tidak ada data untuk ditampilkan.', enableFullscreen = true, autoHeight = true } = props
  const { headerTitle, headerActions, footerActions, maxContainerHeight } = props
  const [isFull, setFull] = useState(false)
  useLayer(isFull, { zIndex: 45, onEscape: () => setFull(false) })
  const { sheet, head } = useHeadInView(autoHeight && !isFull)

  const cellCount = data.length * columns.length
  const isLarge = cellCount > (props.hasHeavyRows ? MANY : LARGE)
  const lastFrozen = columns.findLastIndex(({ freeze }) => freeze === 'left')
  const frames = useMemo(
    () =>
      columns.map((column, index) => {
        // On a phone, names leave room for the first scores.
        const maxWidth =
          index === lastFrozen ? `min(${sizeOf(column.maxWidth ?? column.width)}, 42vw)` : column.maxWidth
        // Where rows come and go, the longest name among them must not move the columns.
        const minWidth = isLarge && column.maxWidth ? maxWidth : (column.minWidth ?? column.width)
        return {
          column,
          style: { width: column.width, minWidth, maxWidth, left: column.freeze && column.freezeOffset },
          className: mergeClassNames(
            'border-r border-b',
            density === 'compact' ? 'px-1.5 py-0.5' : 'px-3 py-2',
            alignment[column.align ?? 'left'],
            column.freeze && 'sticky z-10',
            index === lastFrozen && 'border-r-2 border-r-neutral-line shadow-[2px_0_4px_var(--color-line)]',
          ),
        }
      }),
    [columns, density, isLarge, lastFrozen],
  )
  const frozen = frames[lastFrozen]?.style
  // What takes the focus stops beside the frozen columns, not behind them.
  const scrollPaddingLeft = frozen && `calc(${sizeOf(frozen.left ?? 0)} + ${frozen.maxWidth})`
  const height = isFull ? 'calc(100vh - 120px)' : autoHeight ? undefined : maxContainerHeight

  return (
    <section
      className={mergeClassNames(
        'flex min-w-0 flex-col bg-surface',
        isFull ? 'fixed inset-0 z-45 overflow-hidden' : 'card',
        className,
      )}
    >
      {(headerTitle || headerActions || enableFullscreen) && (
        <header className="flex flex-wrap items-center gap-2 border-b px-3 py-2">
          <Sheet className="size-4.5 text-work-ink" aria-hidden />
          <h2 className="text-lg font-semibold">{headerTitle}</h2>
          <Badge>{data.length} Baris</Badge>
          <div className="ml-auto flex flex-wrap items-center gap-2">
            {headerActions}
            {enableFullscreen && (
              <IconButton
                small
                label={isFull ? 'Keluar Layar Penuh' : 'Layar Penuh'}
                title={isFull ? 'Keluar Mode Layar Penuh (Esc)' : 'Mode Layar Penuh Spreadsheet'}
                icon={isFull ? Minimize2 : Maximize2}
                onClick={() => setFull(!isFull)}
              />
            )}
          </div>
        </header>
      )}
      <div
        ref={sheet}
        className="min-h-0 overflow-auto overscroll-x-contain"
        style={{ maxHeight: height, scrollPaddingLeft }}
      >
        <table className="w-full border-separate border-spacing-0 text-sm">
          <thead ref={head} className="sticky top-0 z-20 text-muted">
            {columnGroups.length > 0 && (
              <tr>
                {columnGroups.map((group, index) => (
                  <th
                    key={group.key}
                    colSpan={group.colSpan ?? 1}
                    className={mergeClassNames(
                      'border-r border-b bg-sunken px-2 py-1 text-2xs font-bold tracking-wide uppercase',
                      index === 0 &&
                        group.colSpan === lastFrozen + 1 &&
                        'sticky left-0 z-10 border-r-2 border-r-neutral-line',
                      group.className,
                    )}
                  >
                    {group.title} {group.badge && <Badge className={group.badgeClassName}>{group.badge}</Badge>}
                  </th>
                ))}
              </tr>
            )}
            <tr>
              {frames.map(({ column, style, className: framed }) => (
                <th
                  key={column.key}
                  style={style}
                  className={mergeClassNames(
                    framed,
                    'bg-sunken font-medium',
                    column.headerClassName ?? 'whitespace-nowrap',
                  )}
                >
                  {column.header}
                  {column.subHeader && <div className="text-2xs uppercase">{column.subHeader}</div>}
                </th>
              ))}
            </tr>
          </thead>
          {isLoading || data.length === 0 ? (
            <tbody>
              <tr>
                <td colSpan={columns.length} className="px-4 py-12 text-center text-base text-muted">
                  {isLoading ? <LoadingIndicator text="Memuat data lembar penilaian..." /> : emptyMessage}
                </td>
              </tr>
            </tbody>
          ) : (
            <ManyCells value={cellCount > MANY}>
              <SpreadsheetRows
                data={data}
                frames={frames}
                rowKey={rowKey}
                onlyInView={isLarge}
                scroller={height ? sheet : undefined}
              />
            </ManyCells>
          )}
        </table>
      </div>
      {footerActions && (
        <footer className={clsx('rounded-b-lg border-t bg-surface px-3 py-2', isFull ? 'z-20' : 'foot-bar')}>
          {footerActions}
        </footer>
      )}
    </section>
  )
}) as <Row>(props: Props<Row>) => ReactNode

/**
 * A box that scrolls sideways holds its head back when the page scrolls: `sticky` knows only the nearest box. So the
 * head is moved down by as much as the sheet has gone under the page's bar.
 */
function useHeadInView(isNeeded: boolean) {
  const sheet = useRef<HTMLDivElement>(null)
  const head = useRef<HTMLTableSectionElement>(null)
  useEffect(() => {
    // A last scroll may come when the sheet has gone, and its references with it.
    const [frame, moved] = [sheet.current, head.current]
    if (!isNeeded || !frame || !moved) return
    const bar = parseFloat(getComputedStyle(document.documentElement).scrollPaddingTop) || 0
    const dialog = frame.closest('[aria-modal] .overflow-y-auto')
    const follow = () => {
      const box = frame.getBoundingClientRect()
      const edge = dialog ? dialog.getBoundingClientRect().top : bar - 16
      const top = Math.min(edge - box.top, box.height - 3 * moved.offsetHeight)
      moved.style.top = `${Math.max(0, top)}px`
    }
    addEventListener('scroll', follow, { passive: true, capture: true })
    return () => {
      removeEventListener('scroll', follow, { capture: true })
      moved.style.top = ''
    }
  }, [isNeeded])
  return { sheet, head }
}
