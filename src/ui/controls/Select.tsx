/*
 * Draws a native select whose options may be numbers, booleans or empty values. The page knows
 * only texts, so `textOf` turns each value into one on the way in, and a change is looked up among
 * the options to give the caller the original value back.
 */
import { ChevronDown } from 'lucide-react'
import type { ComponentProps } from 'react'

import { mergeClassNames } from '@/ui/theme/classNames'

import { useFieldTies } from './FieldFrame'

export type SelectChoice<Value> = { value: Value; label: string; disabled?: boolean }

type Props<Value> = Omit<ComponentProps<'select'>, 'value' | 'onChange' | 'children'> & {
  options: readonly SelectChoice<Value>[]
  value: Value | null | undefined
  onChange: (value: Value) => void
  /** Stands there until something is chosen. */
  placeholder?: string
}

type Simple = string | number | boolean | null | undefined

/**
 * Only `null` and `undefined` become an empty text: 0 gives "0" and `false` gives "false". Values
 * of one list need different texts, as these are also the keys: 1 and "1" would clash.
 */
const textOf = (value: Simple) => String(value ?? '')

/** A choice from a short list, opened by the phone or browser itself. Long lists need one that can be searched. */
export function Select<Value extends Simple>({
  options,
  value,
  onChange,
  placeholder,
  className,
  ...select
}: Props<Value>) {
  const text = textOf(value)
  // A value that is missing from the options counts as not chosen, so the placeholder stands there
  // instead of a wrong option.
  const isChosen = options.some((option) => textOf(option.value) === text)
  return (
    <div className={mergeClassNames('relative w-full', className)}>
      <select
        {...select}
        {...useFieldTies(select)}
        className={`control cursor-pointer appearance-none truncate pr-9 disabled:cursor-not-allowed disabled:opacity-60 ${isChosen ? '' : 'text-faint'}`}
        value={isChosen ? text : ''}
        onChange={(event) => {
          // The event brings "11" where the option holds 11; the option's value is what goes out.
          const option = options.find((one) => textOf(one.value) === event.target.value)
          if (option) onChange(option.value)
        }}
      >
        {!isChosen && (
          <option value="" disabled hidden>
            {placeholder}
          </option>
        )}
        {options.map((option) => (
          <option
            key={textOf(option.value)}
            value={textOf(option.value)}
            disabled={option.disabled}
            className="text-ink"
          >
            {option.label}
          </option>
        ))}
      </select>
      <ChevronDown className="pointer-events-none absolute inset-y-0 right-3 my-auto size-4 text-muted" aria-hidden />
    </div>
  )
}
