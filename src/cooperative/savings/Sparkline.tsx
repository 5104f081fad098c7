/*
 * Draws a balance trend as a small chart with the direction and size of its change above it.
 * `sparklineOf` does the arithmetic and returns points already scaled to the 180 by 48 box, so the
 * `viewBox` here must keep that size.
 */
import { Minus, TrendingDown, TrendingUp } from 'lucide-react'

import { sparklineOf } from './rules'

/**
 * The order matters: falling, unchanged, rising, matching the sign of the change plus one.
 */
const trends = [
  { Icon: TrendingDown, ink: 'text-danger-ink' },
  { Icon: Minus, ink: 'text-muted' },
  { Icon: TrendingUp, ink: 'text-success-ink' },
]

/** How a balance has moved, oldest point first. */
export function Sparkline({ data, color = '#6366f1' }: { data: { amount: number }[]; color?: string }) {
  const { points, change, changeText } = sparklineOf(data)
  const last = points.at(-1)
  // No points means no history. A single point still passes and is drawn as a dot at the left
  // edge.
  if (!last) {
    return (
      <p className="mt-2 grid h-12 place-items-center rounded-md border border-dashed text-sm text-muted">
        Belum ada riwayat saldo
      </p>
    )
  }
  const line = points.map(({ x, y }) => `${x},${y}`).join(' ')
  // Charts of one colour share this id, which does no harm as their gradients are alike. `#6366f1`
  // gives `sg-6366f1`.
  const gradient = `sg-${color.replace('#', '')}`
  // A change of -500 has the sign -1 and picks place 0, the falling arrow; 0 picks place 1.
  const { Icon, ink } = trends[Math.sign(change) + 1]!
  return (
    <>
      <p className={`flex items-center justify-end gap-1 text-sm font-semibold ${ink}`}>
        <Icon size={14} aria-label={change < 0 ? 'Turun' : change ? 'Naik' : 'Tetap'} /> {changeText}
      </p>
      <svg viewBox="0 0 180 48" preserveAspectRatio="none" className="h-12 w-full" aria-hidden>
        <linearGradient id={gradient} x2="0" y2="1">
          <stop offset="0" stopColor={color} stopOpacity={0.25} />
          <stop offset="1" stopColor={color} stopOpacity={0.02} />
        </linearGradient>
        <polygon points={`4,48 ${line} 176,48`} fill={`url(#${gradient})`} />
        {/* Strokes keep their width when the box is stretched, so the dot is one, too. */}
        <g fill="none" stroke={color} strokeLinecap="round" strokeLinejoin="round">
          <polyline points={line} strokeWidth={1.8} vectorEffect="non-scaling-stroke" />
          <path d={`M${last.x} ${last.y}h0`} strokeWidth={6} vectorEffect="non-scaling-stroke" />
        </g>
      </svg>
    </>
  )
}
