import type { Axis } from './axis'

type Props = { axis: Axis; format: (value: number) => string }

/** The lines behind a chart, with their values to the left of it. Its frame leaves the room that `axisRoom` says. */
export const Grid = ({ axis, format }: Props) =>
  axis.ticks.map((tick) => (
    <div key={tick} className="absolute inset-x-0 h-px bg-chart-grid" style={{ bottom: `${axis.place(tick)}%` }}>
      <span aria-hidden className="absolute right-full mr-2 -translate-y-1/2 text-xs whitespace-nowrap text-muted">
        {format(tick)}
      </span>
    </div>
  ))

export const axisRoom = ({ axis, format }: Props) =>
  `${Math.max(...axis.ticks.map((tick) => format(tick).length)) * 0.5 + 0.5}rem`
