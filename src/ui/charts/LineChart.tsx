/*
 * Draws one or more series as lines over a shared axis and follows the pointer. The values and the
 * limit give the axis, and `x` and `axis.place` turn an index and a value into percentages that
 * the lines, dots and labels all use. The pointer sets `active`, the one piece of state, which
 * moves the dots and opens the tooltip. The drawing is hidden from screen readers, which get a
 * list of all values instead.
 */
import { useState, type PointerEvent, type ReactNode } from 'react'

import { useIsMobile } from '@/core/breakpoints'

import { axisOf, inIndonesian, seriesColor, type Axis } from './axis'
import { axisRoom, Grid } from './Grid'
import { Legend } from './Legend'

type Series = {
  /**
   * React key as well as caption, so it must be unique among the series.
   */
  name: string
  /** One for each label; a missing one leaves a gap. */
  values: readonly (number | null | undefined)[]
  /** A text colour: `text-green-solid`. */
  color?: string
}

type Props = {
  /** What the chart shows, for those who cannot see it. */
  title: string
  /**
   * Their number sets the spacing: points lie evenly by index, whatever the labels say.
   */
  labels: readonly string[]
  series: readonly Series[]
  /** In pixels. */
  height?: number
  /** Of the axis, which fits the values otherwise. */
  min?: number
  max?: number
  /**
   * Writes the values everywhere: on the axis, at the end of the line, in the tooltip and in the
   * hidden list.
   */
  format?: (value: number) => string
  /** Below or above which something is wrong. */
  limit?: { value: number; label: string }
  /** What is told of the point under the pointer, in place of its values. */
  tooltip?: (index: number) => ReactNode
}

/** How something develops. */
export function LineChart({ title, labels, height = 220, format = inIndonesian, limit, ...props }: Props) {
  // The index under the pointer, or `undefined` while the pointer is away.
  const [active, setActive] = useState<number>()
  // A single series needs no legend; it gets its own default colour and its last value written at
  // the end of the line.
  const isSingle = props.series.length === 1
  // Colours are settled once here, so that line, dot and legend entry of a series match.
  const series = props.series.map((one, i) => ({
    ...one,
    color: one.color ?? (isSingle ? 'text-work-mark' : seriesColor(i)),
  }))
  // The limit is among the values so that its line fits on the axis too, as with values from 88.1
  // to 95.6 and a limit of 85. `props` still holds `min` and `max`, which is why they are not
  // destructured above.
  const axis = axisOf([...series.flatMap(({ values }) => values), limit?.value], props)
  const last = labels.length - 1
  // In percent of the width: of six labels, index 2 lies at 40. A single label goes to the middle,
  // which also avoids dividing by zero.
  const x = (index: number) => (last > 0 ? (100 * index) / last : 50)
  // Picks the nearest point. With six labels on 500 px, a pointer 230 px from the left gives 0.46
  // * 5 = 2.3, so index 2. `currentTarget` is the plot itself even when the pointer is over a
  // child, and the clamping keeps positions at the very edge within the labels.
  const follow = ({ clientX, currentTarget }: PointerEvent) => {
    const { left, width } = currentTarget.getBoundingClientRect()
    setActive(Math.min(last, Math.max(0, Math.round(((clientX - left) / width) * last))))
  }
  const end = isSingle ? series[0]?.values[last] : undefined
  // Without a pointer the dots rest on the last point. `??` matters here, since index 0 is a valid
  // choice.
  const marked = active ?? last
  // The svg is stretched to the plot, so 0 to 100 means percent in both directions; the stroke is
  // exempt from scaling, and the dots are HTML elements because circles would be distorted. Svg
  // counts from the top, hence `100 - axis.place(...)`, while HTML elements use `bottom`. Pointer
  // down is handled too, so that a tap without movement selects a point. The tooltip opens towards
  // the wider side and ignores the pointer, so it cannot get in its way.
  return (
    <figure className="grid gap-3 pt-2 pr-3">
      <div
        className="relative mb-6"
        style={{ height, marginLeft: axisRoom({ axis, format }) }}
        onPointerMove={follow}
        onPointerDown={follow}
        onPointerLeave={() => setActive(undefined)}
      >
        <Grid axis={axis} format={format} />
        {limit && (
          <div
            className="absolute inset-x-0 border-t border-dashed border-danger"
            style={{ top: `${100 - axis.place(limit.value)}%` }}
          >
            <span className="absolute right-0 bottom-full text-xs text-danger-ink">{limit.label}</span>
          </div>
        )}
        <svg viewBox="0 0 100 100" preserveAspectRatio="none" className="absolute inset-0 size-full" aria-hidden>
          {series.map(({ name, values, color }) => (
            <path
              key={name}
              d={pathOf(values, x, axis)}
              className={`fill-none stroke-current stroke-2 ${color}`}
              strokeLinejoin="round"
              vectorEffect="non-scaling-stroke"
            />
          ))}
        </svg>
        {series.map(({ name, values, color }) => {
          // The type check below skips the dot where this series has a gap, while other series
          // keep theirs.
          const value = values[marked]
          return (
            typeof value === 'number' && (
              <span
                key={name}
                className={`absolute size-2.5 -translate-x-1/2 translate-y-1/2 rounded-full bg-current ${color}`}
                style={{ left: `${x(marked)}%`, bottom: `${axis.place(value)}%` }}
              />
            )
          )
        })}
        {active === undefined && typeof end === 'number' && (
          <span
            className="absolute right-0 -translate-y-2 text-base font-semibold"
            style={{ bottom: `${axis.place(end)}%` }}
          >
            {format(end)}
          </span>
        )}
        <Labels labels={labels} x={x} />
        {active !== undefined && (
          <div
            className="pointer-events-none absolute top-0 z-10 grid gap-1 rounded-lg border bg-raised px-3 py-2 text-sm shadow-pop"
            style={
              x(active) < 50 ? { left: `calc(${x(active)}% + 1rem)` } : { right: `calc(${100 - x(active)}% + 1rem)` }
            }
          >
            {props.tooltip?.(active) ?? (
              <>
                <span className="font-semibold">{labels[active]}</span>
                <Legend
                  className="grid"
                  entries={series.map(({ values, ...entry }) => ({ ...entry, value: written(values[active], format) }))}
                />
              </>
            )}
          </div>
        )}
      </div>
      {!isSingle && <Legend entries={series} className="justify-center" />}
      <ul className="sr-only" aria-label={title}>
        {labels.map((label, i) => (
          // oxlint-disable-next-line react/no-array-index-key -- two days may share a label
          <li key={i}>
            {label}: {series.map(({ name, values }) => `${name} ${written(values[i], format)}`).join(', ')}
          </li>
        ))}
      </ul>
    </figure>
  )
}

/**
 * A gap is written as `-`, but 0 goes through `format` like any other number.
 */
const written = (value: number | null | undefined, format: (value: number) => string) =>
  typeof value === 'number' ? format(value) : '-'

/**
 * Each known value after a gap starts a new stretch with `M`, and the others continue with `L`.
 * For 91, 94, 92, null, 95, 93 the commands are M, L, L, nothing, M, L, at x 0, 20, 40, 80 and
 * 100.
 */
function pathOf(values: Series['values'], x: (index: number) => number, axis: Axis) {
  // Also asked for index -1, which reads `undefined`, so the first point starts with `M`.
  const isKnown = (index: number) => typeof values[index] === 'number'
  return values
    .map((value, i) => (isKnown(i) ? `${isKnown(i - 1) ? 'L' : 'M'}${x(i)},${100 - axis.place(value!)}` : ''))
    .join('')
}

/** As many as there is room for, the last one always. Half as many fit a phone whose text is twice as large. */
function Labels({ labels, x }: { labels: readonly string[]; x: (index: number) => number }) {
  // The root font size in pixels, read at each render; 16 if it cannot be parsed.
  const rem = Number.parseFloat(getComputedStyle(document.documentElement).fontSize) || 16
  // At 32 px a phone gets 6 * 0.5 = 3 labels. Smaller text than 16 px does not raise the number,
  // and the minimum of 1 keeps the division below valid.
  const room = Math.max(1, Math.round((useIsMobile() ? 6 : 14) * Math.min(1, 16 / rem)))
  // Rounded up so that the room is not exceeded: 18 labels with room for 14 give a step of 2, so 9
  // are shown. Counting from the end below is what keeps the last one.
  const step = Math.ceil(labels.length / room)
  return labels.map(
    (label, i) =>
      (labels.length - 1 - i) % step === 0 && (
        <span
          // oxlint-disable-next-line react/no-array-index-key -- two days may share a label
          key={i}
          aria-hidden
          className="absolute top-full mt-1.5 text-xs whitespace-nowrap text-muted"
          // Centred below its point in the middle, and within the chart at both ends.
          style={{ left: `${x(i)}%`, translate: `-${x(i)}%` }}
        >
          {label}
        </span>
      ),
  )
}
