import { createContext, use, useRef, useState, type ComponentProps, type FocusEvent, type MouseEvent } from 'react'
import toast from 'react-hot-toast'

import { mergeClassNames } from '@/ui/theme/classNames'

import { typedValue, type CellKind } from './cellKinds'

type Props = Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'min' | 'max'> & {
  value?: string | number | null
  onChange?: (text: string) => void
  kind?: CellKind
  min?: number
  max?: number
  /** The pass mark. */
  kkmThreshold?: number
  /** Why the value cannot stand. It is told once the cell is left, for a number is typed digit by digit. */
  fault?: string
  /** What Escape brings back in place of a faulty value. */
  saved?: string | number | null
}

const keyboards = { digits: 'numeric', decimal: 'decimal', text: 'text' } as const

/** Whether the cells around are so many that only the one in use is an input: every input slows every key. */
export const ManyCells = createContext(false)

/** A cell of a score sheet: a whole number unless `kind` says otherwise, with a look that tells how good it is. */
export function SpreadsheetCellInput({ kind = 'digits', ...props }: Props) {
  const {
    value,
    onChange,
    placeholder = '-',
    min = 0,
    max = 100,
    kkmThreshold,
    fault,
    saved,
    className,
    ...input
  } = props
  const isOneOfMany = use(ManyCells)
  const [isInUse, setInUse] = useState(false)
  const before = useRef('')
  const isLocked = input.disabled || input.readOnly
  const isText = kind === 'text'
  const isWrong = !!fault && !isInUse
  const look = mergeClassNames(
    'block h-cell w-full bg-transparent min-w-11 rounded-sm border px-1 text-center text-sm outline-offset-0',
    isLocked ? 'border-transparent text-muted' : lookOf(isText ? '' : value, min, max, kkmThreshold),
    isText && 'min-w-48 truncate px-2 text-left contain-inline-size',
    className,
    isWrong && 'border-danger font-bold text-danger-ink',
  )
  const told = isWrong && { 'aria-invalid': true, title: fault }

  if (isOneOfMany && !isInUse) {
    const text = String(value ?? '')
    return (
      <span
        role="textbox"
        id={input.id}
        title={input.title}
        {...told}
        aria-label={input['aria-label']}
        aria-disabled={input.disabled}
        aria-readonly={input.readOnly}
        tabIndex={input.disabled ? undefined : 0}
        // The input takes over within the same tap, or a phone would not open its keyboard.
        onFocus={() => setInUse(true)}
        onMouseDown={(event) => {
          event.preventDefault() // or the browser goes on to place a caret, and the selection is lost
          event.currentTarget.focus()
        }}
        data-placeholder={placeholder}
        className={`${look} cursor-text content-center empty:before:text-faint empty:before:content-[attr(data-placeholder)]`}
      >
        {text}
      </span>
    )
  }

  const selectAll = (event: FocusEvent<HTMLInputElement> | MouseEvent<HTMLInputElement>) =>
    isLocked || event.currentTarget.select()
  return (
    <input
      // oxlint-disable-next-line jsx-a11y/no-autofocus -- it takes the focus from the text that stood here
      autoFocus={isInUse}
      size={1} // or its column widens as it takes over
      onClick={isText ? undefined : selectAll} // in a sentence, a click places the caret
      {...input}
      {...told}
      type="text"
      inputMode={keyboards[kind]}
      autoComplete="off"
      placeholder={placeholder}
      value={value ?? ''}
      onChange={(event) => {
        const typed = typedValue(kind, event.target.value)
        if (typed !== undefined) onChange?.(typed)
      }}
      onKeyDown={(event) => {
        // What the cell held comes back, and a dialog around the sheet stays open.
        if (event.key === 'Escape' && event.currentTarget.value !== before.current && !isLocked) {
          event.preventDefault()
          onChange?.(before.current)
        } else input.onKeyDown?.(event)
      }}
      onFocus={(event) => {
        before.current = fault ? String(saved ?? '') : event.currentTarget.value
        setInUse(true)
        selectAll(event)
        input.onFocus?.(event)
      }}
      onBlur={(event) => {
        // It is still in use while another window is in front, where a block is being copied.
        const isLeft = document.activeElement !== event.currentTarget
        setInUse(!isLeft)
        if (isLeft && fault) toast.error(fault, { id: 'cell-fault' })
        input.onBlur?.(event)
      }}
      className={`${look} contain-strict!`} // a key does not lay the table out again
    />
  )
}

function lookOf(value: Props['value'], min: number, max: number, passMark?: number) {
  const plain = 'border-transparent'
  const score = value === '' || value === null || value === undefined ? NaN : Number(value)
  if (score < min || score > max) return 'border-danger font-bold text-danger-ink'
  if (passMark !== undefined && score < passMark) return 'border-warning font-bold text-warning-ink'
  return score >= (passMark ?? 75) ? `${plain} font-bold text-ink` : plain
}
