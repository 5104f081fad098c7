/*
 * Puts a title with a coloured bar on the shared card frame and can make the whole card pressable.
 * The header, title and content parts below are plain elements, two of them with preset classes,
 * which the card itself does not use.
 */
import clsx from 'clsx'
import type { ComponentProps, ReactNode } from 'react'

import { pressable } from '@/ui/controls/pressable'
import { mergeClassNames } from '@/ui/theme/classNames'

import { CardCapitals, CardFrame } from './CardFrame'

type Props = {
  /**
   * Left out, the card has no head row at all.
   */
  title?: ReactNode
  /**
   * Gives the hover effect and the pointer even without an action.
   */
  hoverable?: boolean
  gradient?: boolean
  /**
   * Sends `p-0` to the body, where it follows the frame's own `p-4`.
   */
  noPadding?: boolean
  /** Makes the whole card a button. */
  onClick?: () => void
  className?: string
  children?: ReactNode
}

export const AppCard = ({ title, hoverable, gradient, noPadding, onClick, className, children }: Props) => (
  <CardFrame
    {...pressable(onClick)}
    className={mergeClassNames(
      gradient && 'bg-linear-to-br from-surface to-sunken',
      (hoverable || onClick) && 'cursor-pointer transition hover:scale-101 hover:shadow-pop',
      className,
    )}
    head={
      title && (
        <>
          <span className="h-4 w-0.75 rounded-full bg-indigo-solid" aria-hidden />
          <CardCapitals>{title}</CardCapitals>
        </>
      )
    }
    bodyClassName={clsx(noPadding && 'p-0')}
  >
    {children}
  </CardFrame>
)

export const AppCardHeader = ({ className, ...header }: ComponentProps<'div'>) => (
  <div {...header} className={mergeClassNames('mb-3 flex items-center justify-between gap-3', className)} />
)

export const AppCardTitle = ({ className, children, ...title }: ComponentProps<'h3'>) => (
  <h3 {...title} className={mergeClassNames('text-lg font-semibold', className)}>
    {children}
  </h3>
)

export const AppCardContent = (content: ComponentProps<'div'>) => <div {...content} />
