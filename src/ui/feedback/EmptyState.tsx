/*
 * Centres an icon, a heading, an optional description and up to two buttons. It keeps no state:
 * each action brings its own label and handler, and the caller decides what a press does. With
 * neither action the button row has no content, and `empty:hidden` takes it out of the layout
 * together with its margin.
 */
import { ArrowRight, Inbox } from 'lucide-react'
import type { ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Icon, type IconInput } from '@/ui/controls/Icon'
import { mergeClassNames } from '@/ui/theme/classNames'

type EmptyStateAction = { label: string; onClick: () => void }

type EmptyStateProps = {
  title: ReactNode
  /**
   * Left out altogether when empty, so no blank paragraph takes up room.
   */
  description?: ReactNode
  /**
   * An inbox unless one is given.
   */
  icon?: IconInput
  /** The next step. */
  action?: EmptyStateAction & { icon?: IconInput }
  /**
   * Stands before the main action and is outlined, without an icon, so that the main one keeps the
   * weight. Either can be given without the other.
   */
  secondaryAction?: EmptyStateAction
  className?: string
}

/** Fills a whole page that has nothing to show. */
export const EmptyState = ({
  title,
  description,
  icon = Inbox,
  action,
  secondaryAction,
  className,
}: EmptyStateProps) => (
  <div className={mergeClassNames('grid justify-items-center px-4 py-20 text-center', className)}>
    <span className="mb-6 grid size-24 place-items-center rounded-xl bg-neutral-soft text-neutral-ink [&_svg]:stroke-1">
      <Icon icon={icon} size={48} />
    </span>
    <h2 className="text-lg font-bold uppercase">{title}</h2>
    {description && <p className="mt-1 max-w-80 text-xs font-bold text-balance text-muted uppercase">{description}</p>}
    <div className="mt-5 flex flex-wrap justify-center gap-2 empty:hidden">
      {secondaryAction && (
        <AppButton variant="outline" onClick={secondaryAction.onClick}>
          {secondaryAction.label}
        </AppButton>
      )}
      {action && (
        <AppButton onClick={action.onClick}>
          {action.label} <Icon icon={action.icon ?? ArrowRight} size={14} />
        </AppButton>
      )}
    </div>
  </div>
)
