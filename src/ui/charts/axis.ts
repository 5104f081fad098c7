type Range = { min?: number; max?: number }

export type Axis = {
  ticks: number[]
  /** Where a value lies, in percent of the axis. */ place: (value: number) => number
}

/** An axis that holds the values, with about four round steps; whole numbers get whole steps. */
export function axisOf(values: readonly (number | null | undefined)[], { min, max }: Range = {}): Axis {
  const known = values.filter((value) => Number.isFinite(value)) as number[]
  const lowest = min ?? Math.min(...(known.length ? known : [0]))
  const highest = Math.max(lowest, max ?? Math.max(...(known.length ? known : [0])))
  const rough = (highest - lowest || Math.abs(highest) || 1) / 4
  const power = 10 ** Math.floor(Math.log10(rough))
  const isWhole = known.every(Number.isInteger)
  const steps = [1, 2, 2.5, 5, 10].map((size) => size * power)
  const step = steps.find((size) => size >= rough && (!isWhole || Number.isInteger(size))) ?? 1

  const low = min ?? Math.floor(lowest / step) * step
  const high = Math.max(max ?? Math.ceil(highest / step) * step, low + (max === undefined ? step : Number.EPSILON))
  const first = Math.ceil(low / step)
  const count = Math.floor(high / step) - first + 1
  return {
    ticks: Array.from({ length: count }, (_, i) => Number(((first + i) * step).toFixed(9))),
    place: (value) => (100 * (value - low)) / (high - low),
  }
}

export const inIndonesian = (value: number) => value.toLocaleString('id-ID')

/** Of equal series, as text colours, which a mark takes over with `bg-current` or `stroke-current`. */
export const seriesColor = (place: number) =>
  ['text-chart-1', 'text-chart-2', 'text-chart-3', 'text-chart-4', 'text-chart-5'][place % 5]!
