/*
 * Shows one figure with its title and optional notes, and frames several such cards as a grid. The
 * card keeps its layout while loading: a placeholder takes the place of the value, and the
 * subtitle stays but is invisible. The frame strips its direct children of their own corners,
 * borders and shadow and draws lines between them instead.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'

import { pressable } from '@/ui/controls/pressable'
import { Skeleton } from '@/ui/feedback/Skeleton'
import { mergeClassNames } from '@/ui/theme/classNames'

type Props = {
  title: ReactNode
  value: ReactNode
  subtitle?: ReactNode
  description?: ReactNode
  /** Drawn by the caller. */
  icon?: ReactNode
  /** `from-danger-soft to-surface` where someone must act; otherwise plain. */
  gradient?: string
  /**
   * Only `premium`, the default, adds padding on large screens.
   */
  variant?: 'premium' | 'compact-premium'
  /**
   * Smaller padding and a smaller figure below the `lg` width.
   */
  mobileCompact?: boolean
  /**
   * Hides only the value and the subtitle; description and `subCards` are drawn as given, even
   * before their data is there.
   */
  isLoading?: boolean
  /**
   * Brings the pointer and the hover effect with it; a card without it gets neither.
   */
  onClick?: () => void
  /**
   * Comes last in the merged list, after the gradient and the padding.
   */
  className?: string
  subCards?: ReactNode
}

/** One key figure. Several stand in `AnalyticsRow`. */
export function AnalyticsCard(props: Props) {
  const { title, value, subtitle, description, icon, gradient, variant = 'premium', mobileCompact } = props
  const { isLoading, onClick, className, subCards } = props
  return (
    <div
      {...pressable(onClick)}
      aria-busy={isLoading}
      className={mergeClassNames(
        'card flex flex-col bg-linear-to-b from-surface to-surface px-4 py-2.5',
        variant === 'premium' && 'lg:py-3',
        mobileCompact && 'max-lg:px-3 max-lg:py-2',
        gradient,
        onClick && 'cursor-pointer transition hover:brightness-97',
        className,
      )}
    >
      <div className="flex items-start justify-between gap-2 text-sm text-muted">
        <span>{title}</span>
        <span className="-mb-1 shrink-0 empty:hidden [&_svg]:size-5">{icon}</span>
      </div>
      <div className="flex flex-wrap items-baseline gap-x-2">
        <div className={mergeClassNames('text-2xl font-semibold text-ink', mobileCompact && 'max-lg:text-xl')}>
          {isLoading ? <Skeleton className="inline-block h-5 w-20 align-middle" /> : value}
        </div>
        {/* It keeps its place, so that nothing below jumps, but may tell of a number not read yet. */}
        {subtitle && <p className={clsx('text-sm text-muted', isLoading && 'invisible')}>{subtitle}</p>}
      </div>
      {description && <p className="mt-1 text-sm text-muted">{description}</p>}
      {subCards}
    </div>
  )
}

/** Figures that belong together share one frame. */
export const AnalyticsRow = ({ children }: { children: ReactNode }) => (
  <div className="card">
    <div className="-mr-px -mb-px grid grid-cols-2 *:rounded-none! *:border-0 *:border-r! *:border-b! *:shadow-none max-lg:*:last:odd:col-span-2 lg:auto-cols-fr lg:grid-flow-col lg:grid-cols-none">
      {children}
    </div>
  </div>
)
