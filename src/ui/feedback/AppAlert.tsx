/*
 * Renders messages inside the page in five variants and three sizes. AppAlert picks colours, icon
 * and spacing from two tables and hands any other attribute on to its div. DismissibleAlert wraps
 * it with an optional title, description and close button, and keeps for itself whether it has
 * been closed; a parent hears of that only through onDismiss.
 */
import { CircleAlert, CircleCheck, Info, TriangleAlert, X } from 'lucide-react'
import { useState, type ComponentProps, type ReactNode } from 'react'

import { Icon } from '@/ui/controls/Icon'
import { mergeClassNames } from '@/ui/theme/classNames'

/**
 * The keys are the permitted variants, since Props takes its type from this table; a new entry is
 * usable at once.
 */
const looks = {
  default: { icon: Info, box: 'border-neutral-line bg-neutral-soft text-neutral-ink' },
  destructive: { icon: CircleAlert, box: 'border-danger-line bg-danger-soft text-danger-ink' },
  success: { icon: CircleCheck, box: 'border-success-line bg-success-soft text-success-ink' },
  warning: { icon: TriangleAlert, box: 'border-warning-line bg-warning-soft text-warning-ink' },
  info: { icon: Info, box: 'border-info-line bg-info-soft text-info-ink' },
}

const sizes = { sm: 'px-2.5 py-1.5 text-sm', default: 'px-3 py-2.5 text-base', lg: 'px-4 py-3.5 text-base' }

/**
 * The div's own `title` is a plain string for a tooltip. It is left out so that DismissibleProps
 * can declare a `title` that takes any node.
 */
type Props = Omit<ComponentProps<'div'>, 'title'> & {
  variant?: keyof typeof looks
  size?: keyof typeof sizes
  /** In place of the variant's own; `null` for none. */
  icon?: ReactNode
}

/** News that stands where it belongs: above a form, in a page. */
export function AppAlert({ variant = 'default', size = 'default', icon, className, children, ...box }: Props) {
  // The role comes before the spread, so a caller can replace it; className comes after, so a
  // caller's classes are merged with these instead of replacing them. By default, only
  // `destructive` is announced as an alert, the others as a status.
  return (
    <div
      role={variant === 'destructive' ? 'alert' : 'status'}
      {...box}
      className={mergeClassNames('flex gap-2.5 rounded-md border', sizes[size], looks[variant].box, className)}
    >
      {icon !== null && (
        <span className="mt-0.5 shrink-0" aria-hidden>
          <Icon icon={icon ?? looks[variant].icon} size={18} />
        </span>
      )}
      <div className="min-w-0 grow">{children}</div>
    </div>
  )
}

export const AppAlertTitle = ({ className, ...title }: ComponentProps<'p'>) => (
  <p {...title} className={mergeClassNames('font-semibold', className)} />
)

export const AppAlertDescription = (description: ComponentProps<'div'>) => <div {...description} />

/**
 * Without `dismissible` there is no close button, and onDismiss is not called.
 */
type DismissibleProps = Props & {
  title?: ReactNode
  description?: ReactNode
  dismissible?: boolean
  onDismiss?: () => void
}

/** Once closed, it stays away as long as its screen is open. */
export function DismissibleAlert(props: DismissibleProps) {
  // What remains in `alert`, such as variant, size, icon and div attributes, goes to AppAlert
  // untouched.
  const { title, description, dismissible, onDismiss, className, children, ...alert } = props
  const [isDismissed, dismiss] = useState(false)
  // The state belongs to the mounted instance: a new title or new children do not bring a closed
  // alert back, but another `key` does.
  if (isDismissed) return null
  return (
    <AppAlert
      {...alert}
      className={mergeClassNames(
        'relative transition duration-200 starting:-translate-y-2 starting:opacity-0',
        dismissible && 'pr-11',
        className,
      )}
    >
      {title && <AppAlertTitle>{title}</AppAlertTitle>}
      {description && <AppAlertDescription>{description}</AppAlertDescription>}
      {children}
      {dismissible && (
        <button
          type="button"
          aria-label="Tutup pesan"
          className="absolute top-0 right-0 grid size-control place-items-center"
          onClick={() => {
            // Hides the alert by itself, so the parent need not remove it in onDismiss.
            dismiss(true)
            onDismiss?.()
          }}
        >
          <X className="size-4" aria-hidden />
        </button>
      )}
    </AppAlert>
  )
}
