/*
 * Draws a progress bar by shifting a full-width fill to the left inside a track that clips it.
 */
import type { ComponentProps } from 'react'

import { mergeClassNames } from '@/ui/theme/classNames'

type Props = ComponentProps<'div'> & {
  /** In percent. */
  value?: number | null
  /**
   * For the moving fill, whereas className goes to the track.
   */
  indicatorClassName?: string
}

export function Progress({ value, className, indicatorClassName, ...track }: Props) {
  // Null, undefined and NaN become 0, and the rest is held between 0 and 100, so 130 counts as
  // 100. At 60 the fill is shifted by -40%, which leaves 60% of it in view.
  const percent = Math.min(100, Math.max(0, value || 0))
  return (
    <div
      role="progressbar"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(percent)}
      {...track}
      className={mergeClassNames('h-2 w-full overflow-clip rounded-full border bg-neutral-soft', className)}
    >
      <div
        className={mergeClassNames(
          'h-full rounded-full bg-linear-to-r from-blue-solid to-indigo-solid transition-transform duration-500 ease-in-out',
          indicatorClassName,
        )}
        style={{ transform: `translateX(-${100 - percent}%)` }}
      >
        <div className="h-full striped" />
      </div>
    </div>
  )
}
