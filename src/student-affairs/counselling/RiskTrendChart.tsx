/*
 * Draws risk scores as a line over time, with a button on each point that opens a tooltip. Dates
 * and scores are turned into percentages of the frame once, and the line, the buttons, the score
 * label and the tooltip's position all use those same places. Pointer and keyboard focus share one
 * active index. The badge and tooltip are exported, so the same wording and colours can be used
 * outside the chart.
 */
import clsx from 'clsx'
import { useState } from 'react'

import { formatTanggal, formatTenantDateTime } from '@/core/dates'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'

import type { RiskPoint } from './rules'

/**
 * Keys are in capitals because RiskBadge looks them up that way. A level that is not listed here,
 * LOW included, is shown as success.
 */
const levels: Record<string, BadgeVariant> = { HIGH: 'error', CRITICAL: 'error', MEDIUM: 'warning' }

export const RiskBadge = ({ point }: { point: RiskPoint }) => {
  // A missing or empty level counts as LOW. Only the lookup is put in capitals, the text keeps its
  // spelling: "high" with score 40 reads "high (40)" in the error colour.
  const level = point.risk_level || 'LOW'
  return <Badge variant={levels[level.toUpperCase()] ?? 'success'}>{`${level} (${point.risk_score})`}</Badge>
}

/** A student's risk over time; each point tells what it is made of. */
export function RiskTrendChart({ points }: { points: RiskPoint[] }) {
  // Index of the point being looked at, undefined for none. Index 0 is the first point, so this
  // must be compared with undefined and not tested for truth.
  const [active, setActive] = useState<number>()
  const times = points.map(({ date }) => new Date(date).getTime())
  // The first and last dates span the width, so the points must be in order of time. Points of 1,
  // 3 and 11 December stand at 0, 20 and 100 percent, not at even steps. With a single date there
  // is no span to divide by, and the point goes to the middle at 50. The zeros only serve an empty
  // list.
  const [first = 0, last = 0] = [times[0], times.at(-1)]
  // The scale leaves 15 percent above the highest score, and the 10 keeps it from reaching zero
  // when all scores are 0. A highest score of 40 gives 46, which puts that point at y = 100 - 4000
  // / 46, about 13 percent below the top edge.
  const top = Math.max(10, ...points.map(({ risk_score }) => risk_score)) * 1.15
  // In percent of the frame, so that the chart fits any screen without being measured.
  const places = points.map(({ risk_score }, index) => ({
    x: last > first ? (100 * (times[index]! - first)) / (last - first) : 50,
    y: 100 - (100 * risk_score) / top,
  }))
  // Undefined for an empty list, and then no score label is drawn. The label also gives way while
  // a point is active, as the tooltip tells the score.
  const end = places.at(-1)
  return (
    <div className="relative mx-6 pt-8 pb-2">
      <div className="relative h-48 border-b" onPointerLeave={() => setActive(undefined)}>
        <svg viewBox="0 0 100 100" preserveAspectRatio="none" className="absolute inset-0 size-full" aria-hidden>
          {[25, 50, 75].map((y) => (
            <line key={y} x2={100} y1={y} y2={y} className="stroke-chart-grid" vectorEffect="non-scaling-stroke" />
          ))}
          <polyline
            points={places.map(({ x, y }) => `${x},${y}`).join(' ')}
            className="fill-none stroke-work-mark stroke-2"
            vectorEffect="non-scaling-stroke"
          />
        </svg>
        {points.map((point, index) => (
          <button
            key={point.date}
            type="button"
            aria-label={`${formatTanggal(point.date)}: risiko ${point.risk_level || 'LOW'}, skor ${point.risk_score}`}
            className="target absolute grid size-6 -translate-1/2 place-items-center"
            style={{ left: `${places[index]!.x}%`, top: `${places[index]!.y}%` }}
            onPointerEnter={() => setActive(index)}
            onFocus={() => setActive(index)}
            onBlur={() => setActive(undefined)}
          >
            <span className={clsx('rounded-full bg-work-mark', index === active ? 'size-3' : 'size-2')} />
          </button>
        ))}
        {end && active === undefined && (
          <span
            className="absolute -translate-x-1/2 -translate-y-7 text-sm font-semibold"
            style={{ left: `${end.x}%`, top: `${end.y}%` }}
          >
            {points.at(-1)!.risk_score}
          </span>
        )}
      </div>
      <div className="flex justify-between pt-1 text-xs text-muted" aria-hidden>
        <span>{formatTanggal(points[0]?.date)}</span>
        {points.length > 1 && <span>{formatTanggal(points.at(-1)?.date)}</span>}
      </div>
      {active !== undefined && points[active] && (
        // Beside the point, on the side with more room; on phones below the chart.
        <div
          className="pointer-events-none z-10 mt-3 lg:absolute lg:top-0 lg:mt-2 lg:w-80"
          style={beside(places[active]!.x)}
        >
          <RiskTooltip point={points[active]} />
        </div>
      )}
    </div>
  )
}

/**
 * At x = 20 the tooltip starts right of the point, with left at 20% plus the gap. At x = 80 it
 * ends left of the point, with right at 20% plus the gap. Exactly 50 takes the second way. The
 * offsets take effect only where the box is positioned absolutely, on large screens.
 */
const beside = (x: number) => (x < 50 ? { left: `calc(${x}% + 1.25rem)` } : { right: `calc(${100 - x}% + 1.25rem)` })

const dots: Record<string, string> = {
  VIOLATION: 'bg-red-solid',
  ACHIEVEMENT: 'bg-green-solid',
  COUNSELING: 'bg-blue-solid',
  SUMMONS: 'bg-amber-solid',
  HOMEVISIT: 'bg-purple-solid',
}

/**
 * A type's own colour comes first, then the CASE prefix, so CASE_CLOSE is red without an entry in
 * the table. Other types are neutral.
 */
const dotOf = (type: string) => dots[type] ?? (type.startsWith('CASE') ? 'bg-red-solid' : 'bg-neutral')

/** What a point of the trend is made of. */
export const RiskTooltip = ({ point }: { point: RiskPoint }) => (
  <div role="tooltip" className="grid gap-2 rounded-lg border bg-raised p-3 text-sm shadow-pop">
    <div className="flex items-center justify-between gap-3">
      <span className="font-semibold">
        {formatTenantDateTime(point.date, { day: '2-digit', month: 'short', year: 'numeric' })}
      </span>
      <RiskBadge point={point} />
    </div>
    <dl className="grid grid-cols-[1fr_auto] gap-x-4 gap-y-0.5">
      <dt className="text-muted">Poin Pelanggaran (1.5x):</dt>
      <dd className="text-right text-danger-ink">+{point.violations_score}</dd>
      <dt className="text-muted">Poin Penghargaan (0.5x):</dt>
      <dd className="text-right text-success-ink">-{point.achievement_score}</dd>
      <dt className="text-muted">Alpa (30 Hari):</dt>
      <dd className="text-right">{point.alpa_count}x</dd>
      <dt className="text-muted">Kasus Aktif:</dt>
      <dd className="text-right">{point.active_cases}</dd>
    </dl>
    {!!point.events?.length && (
      <div className="grid gap-1.5 border-t pt-2">
        <p className="text-xs font-semibold text-muted">Kejadian Linimasa:</p>
        {point.events.map(({ type, title, description }, place) => (
          <div key={place} className="grid grid-cols-[auto_1fr] gap-x-2">
            <span className={clsx('mt-1.5 size-2 rounded-full', dotOf(type))} />
            <span className="font-medium">{title}</span>
            {description && <span className="col-start-2 text-muted">{description}</span>}
          </div>
        ))}
      </div>
    )}
  </div>
)
