import type { ComponentProps, FocusEvent, MouseEvent } from 'react'

import { mergeClassNames } from '@/ui/theme/classNames'

type Props = Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'min' | 'max'> & {
  value?: string | number | null
  onChange?: (text: string) => void
  min?: number
  max?: number
  /** The pass mark. */
  kkmThreshold?: number
}

export const isDigits = (text: string) => /^\d*$/.test(text)

/** A whole number in a score sheet, with a look that tells how good it is. */
export function SpreadsheetCellInput(props: Props) {
  const { value, onChange, placeholder = '-', min = 0, max = 100, kkmThreshold, className, ...input } = props
  const isLocked = input.disabled || input.readOnly
  const selectAll = (event: FocusEvent<HTMLInputElement> | MouseEvent<HTMLInputElement>) =>
    isLocked || event.currentTarget.select()
  return (
    <input
      onFocus={selectAll}
      onClick={selectAll}
      {...input}
      type="text"
      inputMode="numeric"
      autoComplete="off"
      placeholder={placeholder}
      value={value ?? ''}
      onChange={(event) => isDigits(event.target.value) && onChange?.(event.target.value)}
      className={mergeClassNames(
        'h-cell w-full bg-transparent min-w-11 rounded-sm border px-1 text-center text-sm outline-offset-0',
        isLocked ? 'border-transparent text-muted' : lookOf(value, min, max, kkmThreshold),
        className,
      )}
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
