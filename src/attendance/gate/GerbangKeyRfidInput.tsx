import clsx from 'clsx'
import { ScanLine, TriangleAlert } from 'lucide-react'
import { useEffect, useEffectEvent, useRef } from 'react'

import { isDialogOpen } from '@/ui/dialog/useFreeMoment'

type Props = {
  onSubmit: (code: string) => Promise<unknown>
  isBypass?: boolean
  /** The field takes the focus back whenever this changes. */
  refocusOn?: unknown
}

/** A key after such a pause begins a new code: what a half-read card has left must not spoil the next one. */
const PAUSE = 1500

const elsewhere = 'input, textarea, select, [contenteditable]:not([contenteditable=false]), [aria-modal], [role=menu]'
const pressable = 'button, a, [role=button]'

const isWithin = (target: unknown, selector: string) => target instanceof Element && !!target.closest(selector)

/** Never away from somebody who is typing in another field or a dialog. */
function takeFocus(field: HTMLInputElement | null) {
  if (!isDialogOpen() && !isWithin(document.activeElement, elsewhere)) field?.focus({ preventScroll: true })
}

/** The field of a card or QR reader that types like a keyboard. It hears the reader wherever the focus is. */
export default function GerbangKeyRfidInput({ onSubmit, isBypass, refocusOn }: Props) {
  const input = useRef<HTMLInputElement>(null)
  const lastKeyAt = useRef(0)

  const onKey = useEffectEvent((event: KeyboardEvent) => {
    const { target, key } = event
    const field = input.current
    const isInField = target === field
    if (!field || isDialogOpen() || (!isInField && isWithin(target, elsewhere))) return
    if ((key === 'Enter' || key === ' ') && isWithin(target, pressable)) return
    if (key === 'Enter') {
      event.preventDefault()
      const code = field.value.trim()
      field.value = ''
      if (code) void onSubmit(code).finally(() => setTimeout(() => takeFocus(input.current), 50))
    } else if (key.length === 1 && !event.ctrlKey && !event.metaKey && !event.altKey) {
      if (Date.now() - lastKeyAt.current > PAUSE) field.value = ''
      lastKeyAt.current = Date.now()
      if (isInField) return
      // With the focus goes the reader's Enter, which would otherwise press the button that was last used.
      event.preventDefault()
      field.value += key
      field.focus({ preventScroll: true })
    } else if (/^(Backspace|Delete|Arrow)/.test(key)) lastKeyAt.current = Date.now()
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
