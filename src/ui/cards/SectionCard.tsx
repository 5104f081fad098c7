/*
 * Lays out titled sections, single facts and foldable settings. The three section cards hand their
 * head, body classes and children to `CardFrame` and differ in spacing, columns and the look of
 * the head, whereas `DetailRow` and `SettingsGroup` draw their own markup. Only `SettingsGroup`
 * keeps state, namely whether it is open. The components in `memo` skip a render when their props
 * are shallowly equal, which freshly created JSX children are not.
 */
import clsx from 'clsx'
import { ChevronDown } from 'lucide-react'
import { memo, useId, useState, type ReactElement, type ReactNode } from 'react'

import { Icon, type IconInput } from '@/ui/controls/Icon'
import { mergeClassNames } from '@/ui/theme/classNames'

import { CardCapitals, CardFrame } from './CardFrame'

type SectionCardProps = {
  /**
   * Without a title there is no head at all, so the icon and the actions are not shown either.
   */
  title?: ReactNode
  icon?: IconInput
  /** Marks the card that is being worked on. */
  isActive?: boolean
  /** One column instead of two. */
  fullWidth?: boolean
  noPadding?: boolean
  /**
   * Only `null` or `undefined` lets `rightElement` through. With `false` nothing is rendered, and
   * `empty:hidden` then removes the box so that it takes up no gap.
   */
  actions?: ReactNode
  /** Stands in place of `actions`. */
  rightElement?: ReactNode
  className?: string
  children?: ReactNode
}

/** The card that most pages, settings and forms are laid out in. */
export const SectionCard = memo(function SectionCard(props: SectionCardProps) {
  // The active state changes both the frame and the icon tile. The body has two columns from the
  // `md` width on unless `fullWidth` is set.
  const { title, icon, isActive, fullWidth, noPadding, actions, rightElement, className, children } = props
  return (
    <CardFrame
      className={mergeClassNames(isActive && 'border-pick shadow-pop ring-1 ring-pick', className)}
      head={
        title && (
          <>
            {icon && (
              <span
                className={clsx(
                  'grid size-7 shrink-0 place-items-center rounded-md',
                  isActive ? 'bg-pick text-white' : 'bg-pick-soft text-pick-ink',
                )}
              >
                <Icon icon={icon} size={14} />
              </span>
            )}
            <CardCapitals>{title}</CardCapitals>
            <div className="flex shrink-0 flex-wrap justify-end gap-2 empty:hidden">{actions ?? rightElement}</div>
          </>
        )
      }
      headerClassName="bg-sunken"
      bodyClassName={clsx('grid gap-4', !fullWidth && 'md:grid-cols-2', noPadding && 'p-0')}
    >
      {children}
    </CardFrame>
  )
})

type FormSectionCardProps = {
  title?: ReactNode
  /**
   * Written in parentheses after the title, and shown only together with it.
   */
  subtitle?: ReactNode
  /**
   * A string is rendered as text, for example an emoji; anything else goes to `Icon`.
   */
  icon?: IconInput | string
  badge?: ReactNode
  fullWidth?: boolean
  className?: string
  bodyClassName?: string
  headerClassName?: string
  children?: ReactNode
}

/** A section of a record's form or of its detail view. */
export const FormSectionCard = memo(function FormSectionCard(props: FormSectionCardProps) {
  // The frame carries the padding here, so head and body set theirs to zero at the sides. Classes
  // from the caller are merged last in all three places.
  const { title, subtitle, icon, badge, fullWidth, className, bodyClassName, headerClassName, children } = props
  return (
    <CardFrame
      className={mergeClassNames('p-5 sm:p-6', className)}
      head={
        title && (
          <>
            <span className="shrink-0 text-emerald-ink empty:hidden">
              {typeof icon === 'string' ? icon : <Icon icon={icon} size={16} />}
            </span>
            <CardCapitals className="wrap-break-word">
              {title} {subtitle && <span className="text-xs font-normal text-muted normal-case">({subtitle})</span>}
            </CardCapitals>
            {badge}
          </>
        )
      }
      headerClassName={mergeClassNames('mb-4 min-h-0 px-0 pt-0 pb-3', headerClassName)}
      bodyClassName={mergeClassNames('grid gap-x-4 gap-y-3.5 p-0', !fullWidth && 'sm:grid-cols-2', bodyClassName)}
    >
      {children}
    </CardFrame>
  )
})

type DetailRowProps = {
  /**
   * A finished element, unlike the `IconInput` of the cards. The row sizes any svg inside it
   * through its own class.
   */
  icon?: ReactElement
  label: ReactNode
  value?: ReactNode
  className?: string
  valueClassName?: string
  /**
   * 2 spans two columns of the surrounding grid from the `sm` width on; 1 is the same as leaving
   * it out.
   */
  colSpan?: 1 | 2
}

/** One fact of a record, to be read only. */
export const DetailRow = memo(function DetailRow(props: DetailRowProps) {
  const { icon, label, value, className, valueClassName, colSpan } = props
  // Compared one by one and not by truthiness, so that 0 counts as a fact: 0 is shown as `0`,
  // while `null` becomes `-`.
  const isMissing = value === undefined || value === null || value === ''
  return (
    <dl
      className={mergeClassNames(
        'group min-w-0 rounded-md bg-sunken px-3 py-2',
        colSpan === 2 && 'sm:col-span-2',
        className,
      )}
    >
      <dt className="flex items-center gap-1.5 text-2xs font-bold text-muted uppercase">
        <span className="text-faint transition-colors group-hover:text-emerald-ink empty:hidden [&_svg]:size-3.5">
          {icon}
        </span>
        <span className="min-w-0 wrap-break-word">{label}</span>
      </dt>
      <dd className={mergeClassNames('text-base font-semibold wrap-break-word whitespace-pre-line', valueClassName)}>
        {isMissing ? '-' : value}
      </dd>
    </dl>
  )
})

/**
 * Whole class names, because Tailwind would not find one that is put together from a colour name
 * at run time. A name that is not listed gives `undefined`, and the icon gets no colour class.
 */
const hues: Record<string, string> = {
  blue: 'text-blue-solid',
  emerald: 'text-emerald-solid',
  amber: 'text-amber-solid',
  rose: 'text-rose-solid',
  indigo: 'text-indigo-solid',
  purple: 'text-purple-solid',
  orange: 'text-orange-solid',
}

type CompactSectionCardProps = {
  title?: ReactNode
  icon?: IconInput
  iconColor?: string
  className?: string
  children?: ReactNode
}

/**
 * Unlike in the two cards above, the head is passed on whether or not there is a title.
 */
export const CompactSectionCard = ({
  title,
  icon,
  iconColor = 'blue',
  className,
  children,
}: CompactSectionCardProps) => (
  <CardFrame
    className={mergeClassNames('p-3', className)}
    head={
      <>
        <Icon icon={icon} size={15} className={hues[iconColor]} />
        <h3 className="text-sm font-semibold text-muted">{title}</h3>
      </>
    }
    headerClassName="mb-2 min-h-0 gap-2 px-0 pt-0 pb-2"
    bodyClassName="grid gap-2 p-0"
  >
    {children}
  </CardFrame>
)

type SettingsGroupProps = { title: ReactNode; defaultOpen?: boolean; children?: ReactNode }

/** Settings that are seldom needed stay folded away. */
export const SettingsGroup = memo(function SettingsGroup({ title, defaultOpen = false, children }: SettingsGroupProps) {
  // `defaultOpen` counts on the first render only; changing it later neither opens nor closes the
  // group. Closing unmounts the children, so whatever state they hold themselves is lost, and
  // values that must survive belong in the parent.
  const [isOpen, open] = useState(defaultOpen)
  // Ties the button to its panel, uniquely for each group on the page. The outer panel element
  // stays in place when closed, so `aria-controls` keeps pointing at something that exists.
  const id = useId()
  return (
    <div className="overflow-clip rounded-lg border">
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={id}
        className="flex min-h-control w-full items-center justify-between gap-2 px-4 text-left text-xs font-bold uppercase hover:bg-hover"
        onClick={() => open(!isOpen)}
      >
        {title}
        <ChevronDown className={clsx('size-4 transition-transform', isOpen && 'rotate-180')} aria-hidden />
      </button>
      <div id={id} hidden={!isOpen}>
        {isOpen && <div className="grid gap-4 border-t p-4">{children}</div>}
      </div>
    </div>
  )
})
