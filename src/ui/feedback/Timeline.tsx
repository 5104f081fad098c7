/*
 * Draws a vertical list of events, each a row with a round mark on the left and its text on the
 * right. An item adds its own piece of the line below its mark, so the line is unbroken only when
 * items follow each other directly in the list. The item does not know its place, so the caller
 * has to set `isLast` on the final one.
 */
import type { ReactNode } from 'react'

import { Icon, type IconInput } from '@/ui/controls/Icon'
import { mergeClassNames } from '@/ui/theme/classNames'

/**
 * Shared, so that `danger` and `error` cannot drift apart.
 */
const danger = 'bg-danger-soft text-danger-ink'

const marks = {
  default: 'bg-neutral-soft text-neutral-ink',
  success: 'bg-success-soft text-success-ink',
  info: 'bg-info-soft text-info-ink',
  warning: 'bg-warning-soft text-warning-ink',
  danger,
  error: danger,
}

/** What happened, one below the other. */
export const Timeline = ({ className, children }: { className?: string; children: ReactNode }) => (
  <ol className={mergeClassNames('grid', className)}>{children}</ol>
)

type ItemProps = {
  title: ReactNode
  subtitle?: ReactNode
  time?: ReactNode
  icon?: IconInput
  /**
   * A key added to `marks` is accepted here at once.
   */
  status?: keyof typeof marks
  content?: ReactNode
  /** Ends the line. */
  isLast?: boolean
  children?: ReactNode
}

export const TimelineItem = (props: ItemProps) => {
  const { title, subtitle, time, icon, status = 'default', content, isLast, children } = props
  // The line grows to the height of the text beside it, and `pb-5` is both the gap between items
  // and the line's way across it. `isLast` drops the two together.
  return (
    <li className="grid grid-cols-[1.75rem_1fr] gap-x-3">
      <div className="flex flex-col items-center">
        <span className={`grid size-7 shrink-0 place-items-center rounded-full ${marks[status]}`}>
          {icon ? <Icon icon={icon} size={14} /> : <span className="size-2 rounded-full bg-current" />}
        </span>
        {!isLast && <span className="w-px grow bg-line" />}
      </div>
      <div className={isLast ? 'min-w-0' : 'min-w-0 pb-5'}>
        <div className="flex flex-wrap items-baseline justify-between gap-x-3">
          <p className="text-base font-medium">{title}</p>
          <p className="text-sm text-muted">{time}</p>
        </div>
        {subtitle && <p className="text-sm text-muted">{subtitle}</p>}
        <div className="mt-1 text-base empty:hidden">
          {content}
          {children}
        </div>
      </div>
    </li>
  )
}
