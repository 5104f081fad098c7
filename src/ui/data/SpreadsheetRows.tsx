import {
  memo,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
  type CSSProperties,
  type ReactNode,
  type RefObject,
} from 'react'
import { flushSync } from 'react-dom'

import { mergeClassNames } from '@/ui/theme/classNames'

type Frame<Row> = {
  column: {
    key: string
    className?: string
    renderCell: (row: Row, rowIndex: number, columnIndex: number) => ReactNode
  }
  style: CSSProperties
  className: string
}

type Props<Row> = {
  data: readonly Row[]
  frames: Frame<Row>[]
  rowKey: (row: Row, index: number) => string
  onlyInView: boolean
  /** The box that scrolls, unless the page does. */
  scroller?: RefObject<HTMLElement | null>
}

/** The row that had the focus last, and how many rows below it are needed. */
type Hold = { key: string; below: number }

/** Only every fourth row is watched: the browser looks at each watched one in every frame. */
const STEP = 4

/** The rows of a sheet. Those that the next key or a paste can reach are drawn wherever the sheet has scrolled to. */
export function SpreadsheetRows<Row>({ data, frames, rowKey, onlyInView, scroller }: Props<Row>) {
  const body = useRef<HTMLTableSectionElement>(null)
  const [[first, last], setInView] = useState([0, 3 * STEP])
  const [hold, setHold] = useState<Hold>()
  const keys = data.map((row, index) => rowKey(row, index))
  const order = keys.join()
  const isWatched = onlyInView && 'IntersectionObserver' in window

  useEffect(() => {
    if (!isWatched) return
    const seen = new Set<number>()
    const observer = new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting } of entries) {
          seen[isIntersecting ? 'add' : 'delete']((target as HTMLTableRowElement).sectionRowIndex)
        }
        if (seen.size) setInView([Math.min(...seen), Math.max(...seen)])
      },
      { root: scroller?.current, rootMargin: '100px 0px' },
    )
    const { rows } = body.current!
    for (let index = 0; index < rows.length; index += STEP) observer.observe(rows[index]!)
    return () => observer.disconnect()
  }, [isWatched, scroller, order])

  const held = hold ? keys.indexOf(hold.key) : -1
  const isNear = (index: number) => index > first - STEP && index < last + STEP
  const isHeld = (index: number) => held >= 0 && index >= held - 1 && index <= held + hold!.below
  return (
    <tbody ref={body}>
      {data.map((row, index) => (
        <SpreadsheetRow
          key={keys[index]}
          id={keys[index]!}
          row={row}
          index={index}
          frames={frames}
          isDrawn={!isWatched || isNear(index) || isHeld(index)}
          onHold={setHold}
        />
      ))}
    </tbody>
  )
}

type RowProps<Row> = {
  id: string
  row: Row
  index: number
  frames: Frame<Row>[]
  isDrawn: boolean
  onHold: (hold: Hold) => void
}

const SpreadsheetRow = memo(function SpreadsheetRow<Row>({ id, row, index, frames, isDrawn, onHold }: RowProps<Row>) {
  const line = useRef<HTMLTableRowElement>(null)
  // A row that is emptied stays as high as it was, so that nothing jumps.
  useLayoutEffect(() => {
    if (!isDrawn) return
    const drawn = line.current!
    const { height } = drawn.getBoundingClientRect()
    return () => drawn.style.setProperty('--drawn', `${height}px`)
  }, [isDrawn])

  if (!isDrawn) return <tr ref={line} className="h-[var(--drawn,calc(var(--spacing-cell)+5px))]" />
  return (
    <tr
      ref={line}
      className="group isolate" // painted apart, so that a key paints one row again
      onFocus={() => onHold({ key: id, below: 1 })}
      // A paste asks the cells that it covers whether they are locked.
      onPasteCapture={({ clipboardData }) =>
        flushSync(() => onHold({ key: id, below: clipboardData.getData('text').split('\n').length }))
      }
    >
      {frames.map(({ column, style, className }, columnIndex) => (
        <td
          key={column.key}
          style={style}
          className={mergeClassNames(
            className,
            'bg-surface group-hover:bg-hover',
            index % 5 === 4 && 'border-b-neutral-line',
            column.className,
          )}
        >
          {column.renderCell(row, index, columnIndex)}
        </td>
      ))}
    </tr>
  )
}) as <Row>(props: RowProps<Row>) => ReactNode
