/*
 * Dresses AppButton, CardFrame and AppInput in the store's looks and narrows what a caller may set
 * on them. Behaviour stays with those shared controls; what is added here is mostly classes and
 * the mapping of props.
 */
import type { ComponentProps, ReactElement, ReactNode } from 'react'

import { CardFrame } from '@/ui/cards/CardFrame'
import { mergeClassNames } from '@/ui/theme/classNames'

import { AppButton } from './AppButton'
import { AppInput } from './AppInput'

// The store's screens look the same in every workspace: blue, grey and white.

const looks = {
  primary: 'bg-pick text-white hover:bg-pick',
  secondary: 'bg-neutral text-white',
  danger: 'bg-danger text-white',
  outline: 'border border-neutral-line bg-transparent text-ink hover:bg-hover',
  success: 'bg-success text-white',
}

const sizes = {
  sm: 'h-control-sm px-3 text-sm',
  md: 'px-4 text-base',
  lg: 'h-12 px-6 text-lg',
}

type ButtonProps = Omit<ComponentProps<'button'>, 'ref'> & {
  variant?: keyof typeof looks
  size?: keyof typeof sizes
  isLoading?: boolean
  icon?: ReactElement
}

/**
 * `variant="ghost"` comes after the spread, so the colours are left to `looks`. `isLoading` stays
 * among the spread props: it reaches AppButton and also hides the icon here.
 */
export const BasicButton = ({
  variant = 'primary',
  size = 'md',
  icon,
  className,
  children,
  ...button
}: ButtonProps) => (
  <AppButton
    {...button}
    variant="ghost"
    className={mergeClassNames('gap-2 font-medium', looks[variant], sizes[size], className)}
  >
    {!button.isLoading && icon}
    {children}
  </AppButton>
)

type CardProps = { title?: ReactNode; action?: ReactNode; className?: string; children?: ReactNode }

/**
 * `action` is part of the head, so a card without a `title` does not show it.
 */
export const BasicCard = ({ title, action, className, children }: CardProps) => (
  <CardFrame
    className={className}
    head={
      title && (
        <>
          <h3 className="min-w-0 grow text-lg font-semibold">{title}</h3>
          {action}
        </>
      )
    }
    headerClassName="bg-sunken px-6 py-4"
    bodyClassName="p-6"
  >
    {children}
  </CardFrame>
)

type InputProps = Omit<ComponentProps<typeof AppInput>, 'size' | 'leftIcon' | 'error' | 'errorText'> & {
  error?: string
}

/**
 * The message goes in as `errorText`, where an empty string counts as no error.
 */
export const BasicInput = ({ error, ...input }: InputProps) => <AppInput {...input} errorText={error} />
