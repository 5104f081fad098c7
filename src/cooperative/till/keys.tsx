import { useEffect, useEffectEvent, type KeyboardEvent as KeyPress, type MouseEvent, type ReactNode } from 'react'

import { isDialogOpen } from '@/ui/dialog/useFreeMoment'

export const SEARCH = 'searchProduct'

/** The scanner types into whatever has the focus. On a phone the keyboard would cover the products. */
export function backToSearch() {
  if (!matchMedia('(pointer: coarse)').matches) document.getElementById(SEARCH)?.focus({ preventScroll: true })
}

/** After a press anywhere but in a field, the next code is typed into the search and not onto a button. */
export function keepSearchReady({ target, detail }: MouseEvent) {
  const isPress = detail > 0
  if (isPress && !(target as Element).closest('input, select, textarea, label')) backToSearch()
}

/**
 * Whether the next customer's first article is being scanned here. If its first letter gives the focus back to the
 * search, the whole code is typed there.
 */
export const isCodeBegun = ({ key, ctrlKey, altKey, metaKey, currentTarget, target }: KeyPress) =>
  key.length === 1 && key !== ' ' && !ctrlKey && !altKey && !metaKey && currentTarget.contains(target as Node)

/** A key of the whole till, while no dialog lies over it. */
export function useTillKey(key: string, act: false | (() => void)) {
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== key || !act || isDialogOpen()) return
    event.preventDefault()
    act()
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => press(event)
    addEventListener('keydown', listen)
    return () => removeEventListener('keydown', listen)
  }, [])
}

export const KeyHint = ({ children }: { children: ReactNode }) => (
  <kbd className="rounded-sm border px-1.5 text-xs">{children}</kbd>
)
