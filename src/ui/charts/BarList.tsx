import { inIndonesian } from './axis'

type Props = {
  title: string
  bars: readonly { name: string; value: number; /** A text colour: `text-green-solid`. */ color?: string }[]
  /** Of a full bar: 100 for percentages. The longest bar is full otherwise. */
  max?: number
  format?: (value: number) => string
  /** Bars that end below it are red. */
  limit?: number
}

/** Amounts below each other, for names of any length. */
export function BarList({ title, bars, format = inIndonesian, limit, ...props }: Props) {
  const { max = Math.max(...bars.map(({ value }) => value), 0) || 1 } = props
  const share = (value: number) => `${Math.min(100, Math.max(0, (100 * value) / max))}%`
  return (
    <ul
      aria-label={title}
      className="grid grid-cols-[minmax(0,auto)_minmax(30%,1fr)_auto] items-center gap-x-3 text-sm"
    >
      {bars.map(({ name, value, color = 'text-work-mark' }) => {
        const isLow = limit !== undefined && value < limit
        return (
          <li key={name} className="contents">
            <span className="flex min-h-7 min-w-0 items-center leading-tight font-medium wrap-anywhere">{name}</span>
            <span className="relative h-2.5 rounded-sm bg-neutral-soft">
              <span
                className={`block h-full rounded-sm bg-current ${isLow ? 'text-danger' : color} ${value > 0 ? 'min-w-1' : ''}`}
                style={{ width: share(value) }}
              />
              {limit !== undefined && (
                <span className="absolute -inset-y-1.5 w-px bg-ink" style={{ left: share(limit) }} />
              )}
            </span>
            <span className={`text-right font-semibold ${isLow ? 'text-danger-ink' : ''}`}>{format(value)}</span>
          </li>
        )
      })}
    </ul>
  )
}
