/*
 * Draws the shares of a total as arcs of a ring, with a figure in the middle and a legend beside
 * it. Only positive slices become arcs and count towards the total, while the legend lists all of
 * them. Arcs are dashes on full circles, each shifted by the sum of those before it.
 */
import type { ReactNode } from 'react'

import { inIndonesian, seriesColor } from './axis'
import { Legend } from './Legend'

type Props = {
  title: string
  slices: readonly { name: string; value: number; /** A text colour: `text-green-solid`. */ color?: string }[]
  /** In the middle: the one figure that matters, and what it counts. */
  center?: ReactNode
  caption?: ReactNode
  /**
   * Used for the legend and, unless `center` is given, for the total.
   */
  format?: (value: number) => ReactNode
}

const sum = (parts: readonly { value: number }[]) => parts.reduce((total, { value }) => total + value, 0)

/** What a whole is made of. Without any amount the ring is grey. */
export function RingChart({ title, center, caption, format = inIndonesian, ...props }: Props) {
  // Default colours go by position before the filtering, so a slice of zero does not shift the
  // colours of the others.
  const slices = props.slices.map((slice, i) => ({ ...slice, color: slice.color ?? seriesColor(i) }))
  // When nothing is left, no arc is drawn, so the total of 0 is never divided by.
  const parts = slices.filter(({ value }) => value > 0)
  const total = sum(parts)
  // In hundredths of the ring, as `pathLength` is 100. A single slice gets no gap and closes the
  // circle.
  const gap = parts.length > 1 ? 1 : 0
  // With 1173 of 1228 the first dash is 95.5 - 1 = 94.5 long, and the second starts at 95.5. The
  // minimum of 0.4 keeps tiny slices visible. The rotation makes the first arc start at the top,
  // since svg circles begin on the right.
  return (
    <figure aria-label={title} className="flex flex-wrap items-center justify-center gap-x-6 gap-y-3">
      <div className="relative size-32 shrink-0">
        <svg viewBox="0 0 40 40" className="-rotate-90 fill-none stroke-5" aria-hidden>
          <circle cx={20} cy={20} r={17} className="stroke-neutral-soft" />
          {parts.map(({ name, value, color }, i) => (
            <circle
              key={name}
              cx={20}
              cy={20}
              r={17}
              pathLength={100}
              strokeDasharray={`${Math.max((100 * value) / total - gap, 0.4)} 100`}
              strokeDashoffset={(-100 * sum(parts.slice(0, i))) / total}
              className={`stroke-current ${color}`}
            />
          ))}
        </svg>
        <figcaption className="absolute inset-0 grid place-content-center text-center">
          <span className="text-xl leading-tight font-semibold">{center ?? format(total)}</span>
          <span className="text-xs text-muted">{caption}</span>
        </figcaption>
      </div>
      <Legend
        className="grid grow gap-y-1.5 text-base"
        entries={slices.map(({ value, ...slice }) => ({ ...slice, value: format(value) }))}
      />
    </figure>
  )
}
