/*
 * Draws one HTML column for each amount over the lines of `Grid`. A single axis, computed from the
 * values, places both the lines and the tops of the columns, so the two agree. `format` writes the
 * amounts and `axisFormat` the axis, whose longest label decides the room on the left.
 */
import clsx from 'clsx'

import { axisOf, inIndonesian } from './axis'
import { axisRoom, Grid } from './Grid'

type Props = {
  title: string
  /**
   * Names serve as React keys, so they must differ within a chart.
   */
  bars: readonly { name: string; value: number; /** A text colour: `text-green-solid`. */ color?: string }[]
  /** In pixels. */
  height?: number
  format?: (value: number) => string
  /** Shorter, for the axis: `Rp 2 Jt`. */
  axisFormat?: (value: number) => string
  /** Long values are written only above the bar that one points at. */
  hideValues?: boolean
}

/** Amounts side by side, such as those of the months. */
export function ColumnChart(props: Props) {
  // `axisFormat` falls back to `format`, which must therefore be destructured before it.
  const { title, bars, height = 220, format = inIndonesian, axisFormat = format, hideValues } = props
  // Starting at 0 keeps the heights proportional to the amounts. A value placed below the axis
  // gets a height of 0.
  const axis = axisOf(
    bars.map(({ value }) => value),
    { min: 0 },
  )
  // The top padding leaves room for the value above the tallest column, and the empty block at the
  // end for the names, which hang below the plot without taking up space.
  return (
    <figure className="pt-6" style={{ paddingLeft: axisRoom({ axis, format: axisFormat }) }}>
      <div className="relative" style={{ height }}>
        <Grid axis={axis} format={axisFormat} />
        <ul aria-label={title} className="absolute inset-0 flex items-end gap-1 sm:gap-2">
          {bars.map(({ name, value, color = 'text-work-mark' }) => (
            <li key={name} className="group relative flex h-full min-w-0 flex-1 items-end justify-center">
              <div
                className={`relative w-full max-w-11 rounded-t-sm bg-current ${color}`}
                style={{ height: `${Math.max(0, axis.place(value))}%` }}
              >
                <span
                  className={clsx(
                    'absolute bottom-full left-1/2 -translate-x-1/2 pb-0.5 text-xs font-semibold whitespace-nowrap text-ink',
                    hideValues &&
                      'z-10 mb-1 rounded-md border bg-raised px-2 py-1 opacity-0 shadow-pop group-hover:opacity-100',
                  )}
                >
                  {format(value)}
                </span>
              </div>
              <span title={name} className="absolute inset-x-0 top-full truncate pt-1.5 text-center text-xs text-muted">
                {name}
              </span>
            </li>
          ))}
        </ul>
      </div>
      <div className="h-6" />
    </figure>
  )
}
