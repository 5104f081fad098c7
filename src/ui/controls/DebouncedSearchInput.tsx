/*
 * Keeps the typed text apart from the caller's `value`, so typing shows at once while `onChange`
 * waits for a pause. Each change of the text restarts a timer, and when it runs out, the text is
 * reported if it differs from `value`. In the other direction a new `value` replaces the text,
 * unless it is the echo of the last report.
 */
import { LoaderCircle, Search, X } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState, type ComponentProps, type RefObject } from 'react'

import { useElementId } from '@/ui/dialog/Modal'
import { mergeClassNames } from '@/ui/theme/classNames'

const sizes = {
  sm: { box: 'h-control-sm text-sm', icon: 14 },
  md: { box: 'h-control', icon: 16 },
  lg: { box: 'h-12', icon: 20 },
}

type Props = {
  value?: string
  /** Hears the text once the typing pauses. */
  onChange?: (text: string) => void
  /** Hears every key. */
  onImmediateChange?: (text: string) => void
  delay?: number
  placeholder?: string
  size?: keyof typeof sizes
  isLoading?: boolean
  disabled?: boolean
  autoFocus?: boolean
  className?: string
  inputClassName?: string
  id?: string
  'aria-label'?: string
  /** The text field. */
  ref?: RefObject<HTMLInputElement | null>
} & Pick<ComponentProps<'input'>, 'onFocus' | 'onKeyDown'>

/** A search box that does not ask the server at every key. */
export function DebouncedSearchInput({
  value = '',
  onChange,
  onImmediateChange,
  delay = 400,
  placeholder = 'Cari data...',
  size = 'md',
  isLoading,
  disabled,
  autoFocus,
  className,
  inputClassName,
  id,
  'aria-label': label = 'Pencarian',
  ref,
  ...hearing
}: Props) {
  const [text, setText] = useState(value)
  const [known, setKnown] = useState(value)
  // The last text handed to `onChange`, until the next change of `value`.
  const [reported, setReported] = useState<string>()
  const ownRef = useRef<HTMLInputElement>(null)
  // The clear button focuses the field through this, whether the ref is the caller's or our own.
  const input = ref ?? ownRef
  const defaultId = useElementId('debounced-search-input')

  // With `abc` reported and `abcd` typed since, a `value` of `abc` leaves `abcd` standing; any
  // other value replaces it.
  if (value !== known) {
    setKnown(value)
    // This render still compares with the old report. Once forgotten, the same text coming later
    // counts as a change from outside.
    setReported(undefined)
    // What comes back late from our own report must not undo the keys typed since.
    if (value !== reported) setText(value)
  }

  function report(next: string) {
    setReported(next)
    onChange?.(next)
  }
  // As an effect event it reads the latest props, so a new `onChange` function at each render does
  // not restart the timer.
  const reportPause = useEffectEvent(() => text !== value && report(text))
  useEffect(() => {
    const timer = setTimeout(reportPause, delay)
    // Also drops a report still waiting when the box goes away.
    return () => clearTimeout(timer)
  }, [text, value, delay])

  function type(next: string) {
    setText(next)
    onImmediateChange?.(next)
  }

  return (
    <div className={mergeClassNames('relative h-fit w-full lg:w-60', className)}>
      <Search
        size={sizes[size].icon}
        className="pointer-events-none absolute inset-y-0 left-3 my-auto text-muted"
        aria-hidden
      />
      <input
        ref={input}
        id={id ?? defaultId}
        aria-label={label}
        placeholder={placeholder}
        disabled={disabled}
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- where a screen exists to search
        autoFocus={autoFocus}
        enterKeyHint="search"
        autoComplete="off"
        className={mergeClassNames('control px-9', sizes[size].box, inputClassName)}
        value={text}
        {...hearing}
        onChange={(event) => type(event.target.value)}
      />
      <div className="absolute inset-y-0 right-0 flex items-center text-muted">
        {isLoading && <LoaderCircle size={sizes[size].icon} className="mr-2 animate-spin" aria-hidden />}
        {text && !disabled && (
          <button
            type="button"
            title="Hapus pencarian"
            aria-label="Hapus kata kunci pencarian"
            className="grid h-full w-9 place-items-center hover:text-ink touch:w-11"
            onClick={() => {
              // Clearing skips the wait: both listeners hear the empty text at once. The focus
              // goes back to the field because this button disappears along with the text.
              type('')
              report('')
              input.current?.focus()
            }}
          >
            <X size={sizes[size].icon} aria-hidden />
          </button>
        )}
      </div>
    </div>
  )
}
