/*
 * Draws a switch that keeps no state: a click reports the opposite of `checked`, and it moves once
 * the caller passes that back.
 */
import type { ComponentProps } from 'react'

import { mergeClassNames } from '@/ui/theme/classNames'

import { useFieldTies } from './FieldFrame'

/**
 * An `onClick` given here replaces the one that reports the change, because the caller's props are
 * spread after it.
 */
type Props = Omit<ComponentProps<'button'>, 'onChange'> & {
  /**
   * Left out, it counts as off.
   */
  checked?: boolean
  onCheckedChange?: (checked: boolean) => void
}

/** Turns something on or off at once, without a save button. */
export const Switch = ({ checked = false, onCheckedChange, className, ...button }: Props) => (
  <button
    type="button"
    role="switch"
    aria-checked={checked}
    onClick={() => onCheckedChange?.(!checked)}
    {...button}
    {...useFieldTies(button)}
    className={mergeClassNames(
      'target h-5.5 w-9.5 shrink-0 rounded-full bg-line-strong p-0.5 transition-colors disabled:opacity-50 aria-checked:bg-pick',
      className,
    )}
  >
    <span
      className={`block size-4.5 rounded-full bg-white shadow-card transition-transform ${checked && 'translate-x-4'}`}
    />
  </button>
)
