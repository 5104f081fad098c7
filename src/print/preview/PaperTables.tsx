import clsx from 'clsx'
import type { ReactNode } from 'react'

import { fitLines } from './typesetting'

/** The black rules of a table on paper. */
export const ruled =
  'w-full border-collapse [&_:is(td,th)]:border-[0.5px] [&_:is(td,th)]:border-black [&_:is(td,th)]:px-1.5'

type ListProps = { head: ReactNode[]; body: ReactNode[][]; className?: string }

/** A plain list on a sheet. A missing value prints a dash, a zero prints itself. */
export const PaperList = ({ head, body, className }: ListProps) => (
  <table className={clsx(ruled, className)}>
    <thead>
      <tr>
        {head.map((label, place) => (
          <th key={place}>{label}</th>
        ))}
      </tr>
    </thead>
    <tbody>
      {body.map((cells, line) => (
        <tr key={line}>
          {cells.map((cell, place) => (
            <td key={place}>{orDash(cell)}</td>
          ))}
        </tr>
      ))}
    </tbody>
  </table>
)

/** Label, colon and value, one below the other. */
export const PaperFacts = ({
  rows,
  className,
}: {
  rows: [label: ReactNode, value: ReactNode][]
  className?: string
}) => (
  <table className={clsx('w-full text-left', className)}>
    <tbody>
      {rows.map(([label, value], line) => (
        <tr key={line} className="align-top">
          <td className="w-[35%]">{label}</td>
          <td className="w-3">:</td>
          <td>{orDash(value)}</td>
        </tr>
      ))}
    </tbody>
  </table>
)

type OneLineProps = { text: string; size: number; width: number; className?: string }

/** A cell of a table whose rows all have one height: what is too long is set smaller, not cut. In pixels. */
export const OneLineCell = ({ text, size, width, className }: OneLineProps) => (
  <td
    className={clsx('truncate px-1 text-left', className)}
    style={{ fontSize: fitLines([{ text, size, least: 0.7 }], { width: width - 9, height: Infinity })[0] }}
  >
    {text}
  </td>
)

/** An empty cell of a paper is crossed out. */
export const orDash = (value: ReactNode) => (value === '' ? '-' : (value ?? '-'))
