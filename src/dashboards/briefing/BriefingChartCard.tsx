/*
 * Draws one chart of a briefing, as a ring or as a list of bars depending on its type. The raw
 * points first become entries with a number, a unit and a colour class, and the total, shares and
 * bar lengths are worked out from those entries alone.
 */
import { RingChart } from '@/ui/charts/RingChart'
import { Badge } from '@/ui/feedback/Badge'

import { barLengthOf, type BriefingChart } from './rules'

/**
 * Tailwind finds class names by reading the source text, so they are written out whole. One pieced
 * together from a colour at run time would get no style.
 */
const colours: Record<string, string> = {
  emerald: 'text-emerald-solid',
  blue: 'text-blue-solid',
  amber: 'text-amber-solid',
  rose: 'text-rose-solid',
  sky: 'text-sky-solid',
  violet: 'text-violet-solid',
  purple: 'text-purple-solid',
  slate: 'text-slate-solid',
}

/**
 * A percent sign touches the number and another unit follows a space: 1250 with `siswa` gives
 * `1.250 siswa`, 87.5 with `%` gives `87,5%`.
 */
const written = (value: number, unit?: string) =>
  value.toLocaleString('id-ID') + (unit === '%' ? unit : unit ? ` ${unit}` : '')

export function BriefingChartCard({ chart }: { chart: BriefingChart }) {
  const { title, subtitle, centerLabel, unit } = chart
  // What is not a number, or is below zero, counts as 0, so one bad point cannot spoil the total.
  // An entry without a unit takes the chart's.
  const entries = (chart.data ?? []).map((entry) => ({
    name: entry.label,
    value: Math.max(0, Number(entry.value) || 0),
    unit: entry.unit ?? unit,
    color: colours[entry.color ?? ''] ?? 'text-indigo-solid',
  }))
  const total = entries.reduce((sum, { value }) => sum + value, 0)
  // With no entries `Math.max()` gives -Infinity, which does no harm as there is then no bar to
  // measure.
  const scale = chart.maxValue ?? Math.max(...entries.map(({ value }) => value))
  // Keeps one decimal: 1 of 3 is 333.3, rounded to 333, then 33.3. A total of 0 gives 0% and skips
  // the division.
  const shareOf = (value: number) => written(total && Math.round((value * 1000) / total) / 10, '%')
  const isRing = chart.type === 'pie'
  return (
    <div className="grid min-w-0 break-inside-avoid grid-cols-1 content-start gap-2">
      <h4 className="font-medium">
        <Badge>{isRing ? 'Grafik Pie / Proporsi' : 'Grafik Bar'}</Badge> {title}
        {subtitle && <span className="block text-sm font-normal text-muted">{subtitle}</span>}
      </h4>
      {isRing ? (
        <RingChart
          title={title}
          slices={entries}
          center={centerLabel || written(total)}
          caption={centerLabel ? written(total, unit || 'Total') : unit || 'Total'}
          format={(value) => `${written(value, unit)} (${shareOf(value)})`}
        />
      ) : (
        <ul aria-label={title} className="grid gap-2 text-sm">
          {entries.map(({ name, value, color, unit: own }) => (
            <li key={name}>
              <p className="flex justify-between gap-2">
                {name} <b className="whitespace-nowrap">{written(value, own)}</b>
              </p>
              <div className="h-2 rounded-full bg-sunken">
                <div
                  className={`h-full rounded-full bg-current ${color}`}
                  style={{ width: `${barLengthOf(value, own, scale)}%` }}
                />
              </div>
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}
