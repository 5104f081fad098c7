import {
  useEffect,
  useEffectEvent,
  useRef,
  type KeyboardEvent as KeyPress,
  type MouseEvent,
  type ReactNode,
} from 'react'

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

/** After such a pause something new is typed. */
const PAUSE = 200
/** Nobody types a code as fast as a scanner does, even into a busy page. */
const SCANNER_KEY = 70

/**
 * For a form that a scanner may type into. `take` is told the code and what `read` gave before its first key. Where it
 * says that the code was one, its Enter neither sends the form nor presses a button.
 */
export function useScansWithin<T>(read: () => T, take: (code: string, before: T) => boolean) {
  const typing = useRef<{ code: string; startedAt: number; lastKeyAt: number; before: T }>(undefined)
  return (event: KeyPress) => {
    const { key, timeStamp } = event
    const current = typing.current && timeStamp - typing.current.lastKeyAt < PAUSE ? typing.current : undefined
    if (key.length === 1) {
      const { code, startedAt, before } = current ?? { code: '', startedAt: timeStamp, before: read() }
      typing.current = { code: code + key, startedAt, lastKeyAt: timeStamp, before }
    } else if (key === 'Enter' && current) {
      typing.current = undefined
      const { code, startedAt, before } = current
      if (timeStamp - startedAt < code.length * SCANNER_KEY && take(code, before)) event.preventDefault()
    }
  }
}

/** A key of the whole till, while no dialog lies over it. */
export function useTillKey(key: string, act: false | (() => void)) {
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== key || !act || document.querySelector('[aria-modal]')) return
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
