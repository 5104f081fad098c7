import {
  useEffect,
  useEffectEvent,
  type KeyboardEvent as KeyPress,
  type MouseEvent,
  type ReactNode,
  type RefObject,
} from 'react'

import { openDialog } from '@/ui/dialog/useFreeMoment'
import { useScansWithin } from '@/ui/form/useScansWithin'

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

/** Hears the keys of the whole till, or of the dialog that holds this element, while no other dialog lies over it. */
function useKeys(hear: (event: KeyboardEvent) => void, inDialog?: RefObject<Element | null>) {
  const press = useEffectEvent((event: KeyboardEvent) => {
    const dialog = openDialog()
    if (inDialog ? dialog?.contains(inDialog.current) : !dialog) hear(event)
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => press(event)
    addEventListener('keydown', listen)
    return () => removeEventListener('keydown', listen)
  }, [])
}

export const useTillKey = (key: string, act: false | (() => void)) =>
  useKeys((event) => {
    if (event.key !== key || !act) return
    event.preventDefault()
    act()
  })

/** For a view without the search: what is scanned onto a button, or nothing, would press it or be lost. */
export function useScansOutsideFields(take: (code: string) => boolean, inDialog?: RefObject<Element | null>) {
  const hear = useScansWithin(() => undefined, take)
  useKeys((event) => {
    const isField = event.target instanceof Element && event.target.closest('input, textarea, select')
    if (!isField && !event.defaultPrevented) hear(event)
  }, inDialog)
}

export const KeyHint = ({ children }: { children: ReactNode }) => (
  <kbd className="rounded-sm border px-1.5 text-xs">{children}</kbd>
)
