import type { KeyboardEvent } from 'react'

/** Lets a whole card or row be pressed like a button, also where it holds buttons of its own. */
export const pressable = (onPress?: () => void) =>
  onPress && {
    role: 'button',
    tabIndex: 0,
    onClick: () => onPress(),
    onKeyDown: (event: KeyboardEvent) => {
      if (event.target !== event.currentTarget || (event.key !== 'Enter' && event.key !== ' ')) return
      event.preventDefault()
      onPress()
    },
  }
