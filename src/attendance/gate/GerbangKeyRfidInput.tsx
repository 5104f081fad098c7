import clsx from 'clsx'
import { ScanLine, TriangleAlert } from 'lucide-react'
import { useEffect, useEffectEvent, useRef } from 'react'

import { isDialogOpen } from '@/ui/dialog/useFreeMoment'
import { SHORTEST_CODE, useScansWithin } from '@/ui/form/useScansWithin'

type Props = {
  onSubmit: (code: string) => Promise<unknown>
  isBypass?: boolean
  /** The field takes the focus back whenever this changes. */
  refocusOn?: unknown
}

/** After such a pause a card may be read: what a half-read one has left must not spoil it. */
const PAUSE = 1500
/** Nobody types a code as fast as a reader does: those who look at a card between its digits keep them all. */
const READER_KEY = 50

const elsewhere = 'input, textarea, select, [contenteditable]:not([contenteditable=false]), [aria-modal], [role=menu]'
const pressable = 'button, a, [role=button]'
const list = 'input[role=combobox]'

const isWithin = (target: unknown, selector: string) => target instanceof Element && !!target.closest(selector)

/** Never away from somebody who is typing in another field or a dialog. */
function takeFocus(field: HTMLInputElement | null) {
  if (!isDialogOpen() && !isWithin(document.activeElement, elsewhere)) field?.focus({ preventScroll: true })
}

/** The field of a card or QR reader that types like a keyboard. It hears the reader wherever the focus is. */
export default function GerbangKeyRfidInput({ onSubmit, isBypass, refocusOn }: Props) {
  const input = useRef<HTMLInputElement>(null)
  const typing = useRef({ startedAt: 0, lastKeyAt: 0, before: '' })

  function takeCode(field: HTMLInputElement) {
    const { startedAt, before } = typing.current
    const text = field.value
    field.value = ''
    typing.current.before = ''
    const typed = text.startsWith(before) ? text.slice(before.length) : ''
    const isRead = typed.length > 2 && Date.now() - startedAt < typed.length * READER_KEY
    return (isRead ? typed : text).trim()
  }

  const submit = (code: string) => void onSubmit(code).finally(() => setTimeout(() => takeFocus(input.current), 50))

  // A list keeps the focus after a choice. It must not keep the next cards: what they typed there goes with the focus.
  const hearInList = useScansWithin(
    () => {},
    (code) => {
      if (code.length < SHORTEST_CODE) return false
      input.current?.focus({ preventScroll: true })
      submit(code)
      return true
    },
  )

  const onKey = useEffectEvent((event: KeyboardEvent) => {
    const { target, key } = event
    const field = input.current
    const isInField = target === field
    if (!field || isDialogOpen()) return
    if (isWithin(target, list)) return hearInList(event)
    if (!isInField && isWithin(target, elsewhere)) return
    if ((key === 'Enter' || key === ' ') && isWithin(target, pressable)) return
    if (key === 'Enter') {
      event.preventDefault()
      const code = takeCode(field)
      if (code) submit(code)
    } else if (key.length === 1 && !event.ctrlKey && !event.metaKey && !event.altKey) {
      const now = Date.now()
      if (now - typing.current.lastKeyAt > PAUSE) Object.assign(typing.current, { startedAt: now, before: field.value })
      typing.current.lastKeyAt = now
      if (isInField) return
      // With the focus goes the reader's Enter, which would otherwise press the button that was last used.
      event.preventDefault()
      field.value += key
      field.focus({ preventScroll: true })
    }
  })

  useEffect(() => {
    const listening = new AbortController()
    const { signal } = listening
    const focus = () => takeFocus(input.current)
    addEventListener('keydown', (event) => onKey(event), { signal })
    addEventListener('focus', focus, { signal })
    addEventListener('click', ({ target }) => isWithin(target, `${pressable}, ${elsewhere}`) || focus(), { signal })
    // The page around it settles for a moment, and moves the focus as it does.
    const frame = requestAnimationFrame(focus)
    const tries = [50, 150, 400].map((delay) => setTimeout(focus, delay))
    return () => {
      listening.abort()
      cancelAnimationFrame(frame)
      tries.forEach(clearTimeout)
    }
  }, [])
  useEffect(() => takeFocus(input.current), [refocusOn])

  const Mark = isBypass ? TriangleAlert : ScanLine
  return (
    <span className="relative block min-w-0 grow">
      <Mark
        aria-hidden
        className={clsx('absolute top-4 left-4 size-6', isBypass ? 'text-warning-ink' : 'text-work-ink')}
      />
      <input
        ref={input}
        id="hid-input-field"
        aria-label="Kode kartu RFID atau QR"
        placeholder="Scan Kartu RFID / QR..."
        autoComplete="off"
        autoCapitalize="off"
        spellCheck={false}
        enterKeyHint="send"
        className={clsx('control h-14 pl-13 text-xl', isBypass && 'border-warning bg-warning-soft')}
      />
    </span>
  )
}
