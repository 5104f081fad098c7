/*
 * Draws cards, strips, grids and rows from the data and handlers in their props, without any state
 * of its own. A click goes straight to the handler of the item, and a status or bento cell without
 * a handler stays plain, while a button in the action grid is disabled. Item ids serve as React
 * keys, so they must be unique within one list. Class names from the caller are merged after the
 * defaults.
 */
import clsx from 'clsx'
import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'

import { Icon, type IconInput } from '@/ui/controls/Icon'
import { pressable } from '@/ui/controls/pressable'
import { Counter } from '@/ui/feedback/Badge'
import { mergeClassNames } from '@/ui/theme/classNames'

import { HubActionSlider } from './ActionSlider'
import { CardFrame } from './CardFrame'
import { hasBadge } from './hasBadge'

// The pieces that dashboards and workspace home pages are put together from. Style strings colour icons and tiles.

type HubCardProps = {
  title?: ReactNode
  /**
   * Needs a head to appear in: a subtitle without `title`, `actionLabel` or `headerAction` is not
   * rendered. It is also hidden on narrow screens.
   */
  subtitle?: ReactNode
  /**
   * Brings the button at the end of the head. `onAction` without it renders nothing.
   */
  actionLabel?: string
  onAction?: () => void
  /**
   * Placed between the title and the action button, and enough to bring about a head by itself.
   */
  headerAction?: ReactNode
  noPadding?: boolean
  className?: string
  bodyClassName?: string
  headerClassName?: string
  children?: ReactNode
}

/**
 * The head is handed to `CardFrame` only if there is a title, an action label or a header action.
 * A string title is wrapped in an `h3`, while any other node is placed as it is, so such a caller
 * brings its own heading.
 */
export const HubCard = (props: HubCardProps) => {
  // `rest` is read by name below and not spread, so a prop added to the type has no effect until
  // it is used here.
  const { title, subtitle, actionLabel, onAction, headerAction, noPadding, className, ...rest } = props
  return (
    <CardFrame
      className={mergeClassNames('w-full', className)}
      head={
        (title || actionLabel || headerAction) && (
          <>
            <div className="flex min-w-0 grow items-baseline gap-2">
              {typeof title === 'string' ? <h3 className="text-lg font-semibold lg:truncate">{title}</h3> : title}
              {subtitle && <p className="truncate text-sm text-muted max-sm:hidden">{subtitle}</p>}
            </div>
            {headerAction}
            {actionLabel && (
              <button
                type="button"
                className="target -mr-2 flex shrink-0 items-center gap-1 rounded-md px-2 py-1 text-sm font-medium text-muted hover:bg-hover hover:text-ink"
                onClick={onAction}
              >
                {actionLabel}
                <ChevronRight className="size-4" aria-hidden />
              </button>
            )}
          </>
        )
      }
      headerClassName={rest.headerClassName}
      bodyClassName={mergeClassNames(noPadding ? 'p-0' : 'p-2.5 sm:p-3', rest.bodyClassName)}
    >
      {rest.children}
    </CardFrame>
  )
}

/**
 * Shared by the status strip and the bento grid, which add it only to cells with a handler, so
 * that plain figures don't look clickable.
 */
const pressed = 'cursor-pointer transition hover:bg-hover active:scale-98'

/**
 * The cells of a strip share its width equally, however long their text is; titles and subtitles
 * are cut off when they don't fit.
 */
export type HubStripItem = {
  id: string
  title?: ReactNode
  subtitle?: ReactNode
  icon?: ReactNode
  badge?: ReactNode
  onClick?: () => void
  className?: string
}

/** A few figures in one line. */
export const HubStatusStrip = ({ items, className }: { items: HubStripItem[]; className?: string }) => (
  <div className={mergeClassNames('card flex h-11 divide-x sm:h-12', className)}>
    {items.map(({ id, title, subtitle, icon, badge, onClick, className: own }) => (
      <div
        key={id}
        {...pressable(onClick)}
        className={mergeClassNames(
          'flex min-w-0 flex-1 items-center justify-center gap-2 px-2',
          onClick && pressed,
          own,
        )}
      >
        {icon}
        <div className="min-w-0 text-center">
          {title && <p className="truncate text-sm font-semibold">{title}</p>}
          {subtitle && <p className="truncate text-xs text-muted">{subtitle}</p>}
        </div>
        {badge}
      </div>
    ))}
  </div>
)

/**
 * One shape serves both layouts: `HubActionGrid` passes the same items on to `HubActionSlider`
 * when the variant asks for it.
 */
export type HubActionItem = {
  id: string
  label: string
  icon: IconInput
  iconColorClass?: string
  /** How many wait behind the action; 0 is not shown. */
  badge?: number | string
  /** A line below the caption, in the grid. */
  value?: ReactNode
  /**
   * Without a handler the button is disabled, even if `disabled` is not set.
   */
  onClick?: () => void
  disabled?: boolean
}

type HubActionGridProps = {
  items?: HubActionItem[]
  /**
   * Only 5 makes a difference in the grid: 7, or no number, gives four columns. The slider isn't
   * given this value.
   */
  columns?: number
  /** `slider` runs in one row on phones. */
  variant?: 'grid' | 'slider'
  className?: string
}

/**
 * The slider branch returns early with the checked list. In the grid a badge goes through
 * `hasBadge`, so a count of 0 draws no counter, and `!!value` keeps a bare 0 from being rendered
 * as text below the caption.
 */
export function HubActionGrid({ items, columns, variant, className }: HubActionGridProps) {
  // A missing list, or anything else that is not an array at run time, counts as no actions, so
  // `map` below cannot throw.
  const actions = Array.isArray(items) ? items : []
  if (variant === 'slider') return <HubActionSlider items={actions} className={className} />
  return (
    <div className={mergeClassNames('grid', columns === 5 ? 'grid-cols-5' : 'grid-cols-4', className)}>
      {actions.map(({ id, label, icon, iconColorClass, badge, value, onClick, disabled }) => (
        <button
          key={id}
          type="button"
          disabled={disabled || !onClick}
          className="flex min-h-16 min-w-0 flex-col items-center gap-1 rounded-md px-1 py-2 transition enabled:hover:bg-hover enabled:active:scale-95"
          onClick={onClick}
        >
          <span className={mergeClassNames('relative text-slate-ink', iconColorClass)}>
            <Icon icon={icon} size={22} />
            {hasBadge(badge) && <Counter className="absolute -top-2 left-3.5">{badge}</Counter>}
          </span>
          <span className="max-w-full text-xs text-balance lg:truncate lg:text-sm">{label}</span>
          {!!value && <span className="text-sm font-semibold">{value}</span>}
        </button>
      ))}
    </div>
  )
}

/**
 * A cell with a handler is announced as a toggle: `aria-pressed` takes the value of `isActive`.
 * Without a handler the attribute is left out, though the active colours still show.
 */
export type HubBentoCell = {
  id: string
  title: ReactNode
  badge?: ReactNode
  value: ReactNode
  subtext?: ReactNode
  icon?: IconInput
  iconColorClass?: string
  /** Marks the one whose details are shown below. */
  isActive?: boolean
  /**
   * A visual hint only, hidden on narrow screens; it does not make the cell clickable.
   */
  showChevron?: boolean
  onClick?: () => void
}

const bentoColumns: Record<number, string> = {
  3: 'grid-cols-1 @min-[36rem]:grid-cols-3',
  4: 'grid-cols-2 @min-[42rem]:grid-cols-4',
}

/**
 * The default look of icon tiles, merged before `iconColorClass` so that an item's own colours
 * come later.
 */
const greyTile = 'bg-slate-soft text-slate-ink'

/**
 * `cellClassName` goes to each cell, after the classes for pressable and active cells; `className`
 * goes to the outer container.
 */
type HubBentoGridProps = { cells?: HubBentoCell[]; columns?: number; className?: string; cellClassName?: string }

/** Figures side by side, with hairlines between them. */
export const HubBentoGrid = ({ cells, columns = 2, className, cellClassName }: HubBentoGridProps) => (
  <div className={mergeClassNames('@container overflow-clip', className)}>
    {/* The outer lines fall on the card's own edge; an incomplete row leaves no grey hole. */}
    <div className={clsx('-mr-px -mb-px grid', bentoColumns[columns] ?? 'grid-cols-2')}>
      {(Array.isArray(cells) ? cells : []).map((cell) => (
        <div
          key={cell.id}
          {...pressable(cell.onClick)}
          aria-pressed={cell.onClick && cell.isActive}
          className={mergeClassNames(
            'flex min-w-0 items-center gap-3 border-r border-b px-3 py-2.5',
            cell.onClick && pressed,
            cell.isActive && 'bg-pick-soft ring-1 ring-pick ring-inset',
            cellClassName,
          )}
        >
          {cell.icon && (
            <span
              className={mergeClassNames(
                'grid size-8 shrink-0 place-items-center rounded-md',
                greyTile,
                cell.iconColorClass,
              )}
            >
              <Icon icon={cell.icon} size={15} />
            </span>
          )}
          <div className="min-w-0 grow">
            <p className="flex flex-wrap items-center gap-x-1.5 text-sm text-muted">
              {cell.title} {cell.badge}
            </p>
            <p className="text-lg font-semibold">{cell.value}</p>
            {cell.subtext && <p className="text-xs text-muted">{cell.subtext}</p>}
          </div>
          {cell.showChevron && <ChevronRight className="size-4 shrink-0 text-faint max-sm:hidden" aria-hidden />}
        </div>
      ))}
    </div>
  </div>
)

/**
 * The row is itself a button, so `rightBadge` and the other nodes must not contain buttons or
 * links: HTML does not allow interactive elements inside a button.
 */
type HubListRowProps = {
  title: ReactNode
  subtitle?: ReactNode
  icon?: IconInput
  iconColorClass?: string
  rightBadge?: ReactNode
  onClick?: () => void
  className?: string
}

/**
 * The tile and the texts are spans, with `block` where they need a line of their own, since a
 * button may hold phrasing content only.
 */
export const HubListRow = (props: HubListRowProps) => {
  const { title, subtitle, icon, iconColorClass, rightBadge, onClick, className } = props
  return (
    <button
      type="button"
      className={mergeClassNames(
        'group flex min-h-row w-full items-center gap-3 px-3 py-2 text-left transition-colors hover:bg-hover',
        className,
      )}
      onClick={onClick}
    >
      {icon && (
        <span
          className={mergeClassNames('grid size-9 shrink-0 place-items-center rounded-md', greyTile, iconColorClass)}
        >
          <Icon icon={icon} size={17} />
        </span>
      )}
      <span className="min-w-0 grow">
        <span className="block text-base font-medium max-lg:line-clamp-2 lg:truncate">{title}</span>
        {subtitle && <span className="block text-sm text-muted max-lg:line-clamp-2 lg:truncate">{subtitle}</span>}
      </span>
      {rightBadge}
      <ChevronRight
        className="size-4 shrink-0 text-faint transition-transform group-hover:translate-x-0.5"
        aria-hidden
      />
    </button>
  )
}
