import type { KeyboardEvent as KeyPress, MouseEvent, ReactNode } from 'react'

import { usePageKeys } from '@/ui/form/useScansOutsideFields'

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

/** A key of the whole till. */
export const useTillKey = (key: string, act: false | (() => void)) =>
  usePageKeys((event) => {
    if (event.key !== key || !act) return
    event.preventDefault()
    act()
  })

export const KeyHint = ({ children }: { children: ReactNode }) => (
  <kbd className="rounded-sm border px-1.5 text-xs">{children}</kbd>
)
