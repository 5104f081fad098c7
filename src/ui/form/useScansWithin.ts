import { useRef } from 'react'

/** After such a pause something new is typed. */
const PAUSE = 200
/** Nobody types a code as fast as a scanner or card reader does, even into a busy page. */
const SCANNER_KEY = 70
/** Nor so many characters, unless a key for 000 helped him; nor even a few as fast as this. */
const LONG = 8
const FASTEST_KEY = 30
const THOUSANDS = /^[1-9]\d{0,8}000$/
/** Nobody presses Enter so soon after a few letters of his own. */
export const SHORTEST_CODE = 4
const NUMBER = '[type=number], [inputmode=numeric]:not([type=password])'

/**
 * For a form or field that a scanner or card reader may type into: it types where the focus is. `take` is told the code and
 * what `read` gave before its first key; `isSure` where it can be nothing that was typed. Where it says that the code was one,
 * its Enter neither sends the form nor presses a button.
 */
export function useScansWithin<T>(read: () => T, take: (code: string, before: T, isSure: boolean) => boolean) {
  const typing = useRef<{ code: string; startedAt: number; lastKeyAt: number; before: T }>(undefined)
  return (event: Pick<KeyboardEvent, 'key' | 'timeStamp' | 'target' | 'preventDefault'>) => {
    const { key, timeStamp, target } = event
    const current = typing.current && timeStamp - typing.current.lastKeyAt < PAUSE ? typing.current : undefined
    if (key.length === 1) {
      const { code, startedAt, before } = current ?? { code: '', startedAt: timeStamp, before: read() }
      typing.current = { code: code + key, startedAt, lastKeyAt: timeStamp, before }
    } else if (key === 'Enter' && current) {
      typing.current = undefined
      const { code, startedAt, before } = current
      const perKey = (timeStamp - startedAt) / code.length
      const isSure =
        perKey < FASTEST_KEY ? code.length > 2 && /[^0]/.test(code) : code.length >= LONG && !THOUSANDS.test(code)
      if (perKey >= SCANNER_KEY || !take(code, before, isSure)) return
      event.preventDefault()
      // The old number stands again after that. The next one typed takes its place: behind 240, 57 would make 24057.
      if (target instanceof HTMLInputElement && target.matches(NUMBER))
        setTimeout(() => target === document.activeElement && target.select())
    }
  }
}
