/*
 * Draws rows of tiles that scroll sideways on narrow screens and become a grid from the `sm` width
 * on. Both exported sliders translate their items into one common shape and hand them to the same
 * row, with their own widths, columns and colours. The row measures itself when it is resized,
 * scrolled or given another number of items, and the share it has been scrolled moves a small
 * capsule below it.
 */
import { memo, useEffect, useRef, useState, type Key, type ReactNode } from 'react'

import { Icon, type IconInput } from '@/ui/controls/Icon'
import { Counter } from '@/ui/feedback/Badge'
import { mergeClassNames } from '@/ui/theme/classNames'

import { hasBadge } from './hasBadge'
import type { HubActionItem } from './Hub'

/** How far a row has been scrolled sideways, from 0 to 1; nothing while all of it is in view. */
function useScrollProgress(count: number) {
  const row = useRef<HTMLDivElement>(null)
  const [progress, setProgress] = useState<number>()

  function measure() {
    const { scrollWidth = 0, clientWidth = 0, scrollLeft = 0 } = row.current ?? {}
    const hidden = scrollWidth - clientWidth
    // With 500 px of content in 300 px, 200 are hidden, and a scroll of 50 gives 0.25. Up to 4 px
    // of overflow count as none, which also keeps the division away from zero. The clamp holds the
    // capsule in its track when a browser scrolls past the ends.
    setProgress(hidden > 4 ? Math.min(1, Math.max(0, scrollLeft / hidden)) : undefined)
  }
  // More tiles widen the content but not necessarily the row's own box, which is what the observer
  // watches. A new count therefore sets up a new observer, whose first report measures again.
  useEffect(() => {
    if (!row.current) return
    // Reports once at the start, too, after the row has been laid out.
    const watch = new ResizeObserver(measure)
    watch.observe(row.current)
    return () => watch.disconnect()
  }, [count])
  return { row, progress, measure }
}

type Action = {
  key: Key
  caption: ReactNode
  icon: IconInput
  /** Colours of the tile and its icon. */
  tile?: string
  /**
   * Drawn unless it is undefined, so a 0 that arrives here is shown.
   */
  badge?: number | string
  isDisabled?: boolean
  onClick?: () => void
}

type RowProps = {
  actions: Action[]
  /** Width on a phone, and columns on wider screens. */
  itemClassName: string
  rowClassName: string
  className?: string
  /**
   * Both widths are pixels. The capsule travels over their difference: with 36 and 14, half
   * scrolled moves it 11.
   */
  trackWidth: number
  capsuleWidth: number
  capsuleColorClass: string
}

function ActionRow(props: RowProps) {
  const { actions, itemClassName, rowClassName, className, trackWidth, capsuleWidth, capsuleColorClass } = props
  const { row, progress, measure } = useScrollProgress(actions.length)
  return (
    <div className={className}>
      <div
        ref={row}
        className={mergeClassNames(
          'flex scrollbar-none gap-1 overflow-x-auto scroll-smooth pt-2 sm:grid',
          rowClassName,
        )}
        onScroll={measure}
      >
        {actions.map(({ key, caption, icon, tile, badge, isDisabled, onClick }) => (
          <button
            key={key}
            type="button"
            disabled={isDisabled}
            className={`flex shrink-0 flex-col items-center gap-1 transition enabled:active:scale-95 disabled:opacity-50 sm:w-auto ${itemClassName}`}
            onClick={onClick}
          >
            <span
              className={mergeClassNames(
                'relative grid size-11 place-items-center rounded-lg bg-neutral-soft sm:size-12',
                tile,
              )}
            >
              <Icon icon={icon} size={21} />
              {badge !== undefined && <Counter className="absolute -top-1.5 -right-1.5">{badge}</Counter>}
            </span>
            <span className="line-clamp-2 max-w-17.5 text-center text-2xs sm:max-w-full sm:text-xs">{caption}</span>
          </button>
        ))}
      </div>
      {progress !== undefined && (
        <div
          className="mx-auto mt-2 h-1 overflow-clip rounded-full bg-neutral-soft sm:hidden"
          style={{ width: trackWidth }}
        >
          <div
            className={`h-full rounded-full transition-transform duration-75 ${capsuleColorClass}`}
            style={{
              width: capsuleWidth,
              transform: `translateX(${progress * Math.max(0, trackWidth - capsuleWidth)}px)`,
            }}
          />
        </div>
      )}
    </div>
  )
}

type HubActionSliderProps = {
  items: HubActionItem[]
  className?: string
  trackWidth?: number
  capsuleWidth?: number
  capsuleColorClass?: string
}

/** Quick actions: on phones one row that scrolls sideways, else a grid. */
export const HubActionSlider = memo(function HubActionSlider({
  items,
  className,
  trackWidth = 36,
  capsuleWidth = 14,
  capsuleColorClass = 'bg-orange-solid',
}: HubActionSliderProps) {
  // An item without `onClick` becomes a disabled button, and `hasBadge` decides which badges reach
  // the row.
  return (
    <ActionRow
      {...{ className, trackWidth, capsuleWidth, capsuleColorClass }}
      itemClassName="w-17.5"
      rowClassName="sm:grid-cols-4 md:grid-cols-6 lg:grid-cols-8"
      actions={items.map(({ id, label, icon, iconColorClass, badge, onClick, disabled }) => ({
        key: id,
        caption: label,
        icon,
        tile: mergeClassNames('text-slate-ink', iconColorClass),
        badge: hasBadge(badge) ? badge : undefined,
        isDisabled: disabled || !onClick,
        onClick,
      }))}
    />
  )
})

export type QuickActionItem = {
  /**
   * Without one the position serves as the key, so such items should keep their order.
   */
  id?: string
  title: string
  icon: IconInput
  /** Background and icon colour of the tile. */
  color?: string
  /** Shown even when it is 0. */
  badge?: number | string
  onClick?: () => void
}

/**
 * Skips drawing again while the props are the same objects; a list built anew on each render
 * defeats that.
 */
export const QuickActionSlider = memo(function QuickActionSlider({
  items,
  className,
}: {
  items: QuickActionItem[]
  className?: string
}) {
  // No tile is disabled here, with or without `onClick`. A null badge becomes undefined, or the
  // row would draw an empty counter.
  return (
    <ActionRow
      className={className}
      trackWidth={44}
      capsuleWidth={16}
      capsuleColorClass="bg-indigo-solid"
      itemClassName="w-17"
      rowClassName="sm:grid-cols-4 md:grid-cols-6 lg:grid-cols-7"
      actions={items.map(({ id, title, icon, color, badge, onClick }, i) => ({
        key: id ?? i,
        caption: title,
        icon,
        tile: mergeClassNames('bg-indigo-soft text-indigo-ink', color),
        badge: badge ?? undefined,
        onClick,
      }))}
    />
  )
})
