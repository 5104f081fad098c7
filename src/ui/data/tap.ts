import type { MouseEvent } from 'react'

/**
 * Lets a tap anywhere on a row or card open it, except on its own controls. The card itself is no button, or screen
 * readers would lose its text: one control on it does the same for them and for the keyboard.
 */
export const openOnTap = (onOpen?: () => void) =>
  onOpen && {
    onClick: ({ target, currentTarget }: MouseEvent) => {
      // Of what its buttons open, events rise through React's tree, too.
      const isWithin = target instanceof Element && currentTarget.contains(target)
      if (isWithin && !target.closest('a, button, input, select, label, [role=menu]')) onOpen()
    },
  }
