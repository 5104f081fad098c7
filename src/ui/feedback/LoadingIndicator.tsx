/*
 * Shows that something is loading, as a ring, a pulsing circle, dots or bars, with an optional
 * text below. LoadingIndicator looks up the drawing by `type` and passes it the size; each drawing
 * reads its measures from the shared `sizes` table. The colour is set once, as the text colour of
 * the frame, and the shapes take it over from there.
 */
import { LoaderCircle } from 'lucide-react'
import type { ComponentProps } from 'react'

import { mergeClassNames } from '@/ui/theme/classNames'

/**
 * These must be text colours: the dots, bars and pulse are filled with `bg-current`, and the ring
 * is drawn in the current colour too.
 */
const colours = {
  primary: 'text-work-mark',
  secondary: 'text-muted',
  muted: 'text-faint',
  success: 'text-success-ink',
  danger: 'text-danger-ink',
  white: 'text-white',
  /** That of the text around it. */
  current: '',
}

/** In pixels: the ring and the pulse, a dot, and a bar's width and height. */
const sizes = {
  sm: { ring: 16, dot: 4, bar: [2, 12] },
  md: { ring: 24, dot: 6, bar: [4, 16] },
  default: { ring: 24, dot: 6, bar: [4, 16] },
  lg: { ring: 32, dot: 8, bar: [6, 24] },
  xl: { ring: 48, dot: 12, bar: [8, 32] },
} as const

type Size = keyof typeof sizes

/**
 * LoadingDots and LoadingBars can be named here before they appear because function declarations
 * are hoisted; as const arrows they would fail on load. `box` is a const further down, but is only
 * reached when the pulse is rendered.
 */
const indicators = {
  spinner: ({ size }: { size: Size }) => <LoaderCircle size={sizes[size].ring} className="animate-spin" aria-hidden />,
  pulse: ({ size }: { size: Size }) => (
    <span className="animate-pulse rounded-full bg-current" style={box(sizes[size].ring)} />
  ),
  dots: LoadingDots,
  bars: LoadingBars,
}

/**
 * One number makes a square: box(4) is 4 by 4 pixels, while box(2, 12) is a bar 2 wide and 12
 * high.
 */
const box = (width: number, height: number = width) => ({ width, height })

/**
 * The three dots pulse 150 ms apart, so the beat seems to travel. The delays differ, so they serve
 * as keys as well.
 */
export function LoadingDots({ size = 'default' }: { size?: Size }) {
  return (
    <span className="flex items-center gap-1" aria-hidden>
      {[0, 150, 300].map((delay) => (
        <span
          key={delay}
          className="animate-pulse rounded-full bg-current"
          style={{ ...box(sizes[size].dot), animationDelay: `${delay}ms` }}
        />
      ))}
    </span>
  )
}

/**
 * Aligned at the foot; at `lg` each of the four bars is 6 pixels wide and 24 high.
 */
export function LoadingBars({ size = 'default' }: { size?: Size }) {
  return (
    <span className="flex items-end gap-1" aria-hidden>
      {[0, 120, 240, 360].map((delay) => (
        <span
          key={delay}
          className="animate-pulse rounded-sm bg-current"
          style={{ ...box(sizes[size].bar[0], sizes[size].bar[1]), animationDelay: `${delay}ms` }}
        />
      ))}
    </span>
  )
}

type Props = ComponentProps<'div'> & {
  type?: keyof typeof indicators
  size?: Size
  color?: keyof typeof colours
  text?: string
}

/** Stands in place of what is being loaded. */
export function LoadingIndicator({
  type = 'spinner',
  size = 'default',
  color = 'primary',
  text,
  className,
  ...frame
}: Props) {
  // Needs its capital letter, or JSX would take it for an HTML tag. In the frame below, the
  // aria-label comes before the spread, so a caller's own replaces it.
  const Indicator = indicators[type]
  return (
    <div
      role="status"
      aria-label={text || 'Loading'}
      {...frame}
      className={mergeClassNames('flex flex-col items-center justify-center gap-2 text-sm', colours[color], className)}
    >
      <Indicator size={size} />
      {text}
    </div>
  )
}
