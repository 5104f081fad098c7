/*
 * Draws a group of radio buttons as cards, where a click anywhere on a card chooses it. The caller
 * holds the chosen value, and the fieldset disables all cards at once.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'

/**
 * Where `label` is set, it is read out in place of the card's title and text.
 */
type Choice<Value> = { value: Value; title: ReactNode; text?: string; label?: string }
type Props<Value> = {
  legend: string
  /**
   * Makes the radios one group, so two groups in the same form need different names.
   */
  name: string
  choices: readonly Choice<Value>[]
  /**
   * A plain string, so it may match no choice; then no card is marked.
   */
  value: string
  onChange: (value: Value) => void
  disabled?: boolean
  className?: string
}

/** One of a few ways, each with a sentence on what it means. */
export const ChoiceCards = <Value extends string>({
  legend,
  name,
  choices,
  value,
  onChange,
  disabled,
  className,
}: Props<Value>) => (
  <fieldset disabled={disabled} className={clsx('grid min-w-0 gap-2 disabled:opacity-60', className)}>
    <legend className="mb-1.5 text-sm font-semibold">{legend}</legend>
    {choices.map((choice) => (
      <label
        key={choice.value}
        className="flex cursor-pointer gap-3 rounded-md border p-3 has-checked:border-pick has-checked:bg-pick-soft"
      >
        <input
          type="radio"
          name={name}
          aria-label={choice.label}
          className="mt-0.5 size-4 shrink-0 accent-pick"
          checked={choice.value === value}
          onChange={() => onChange(choice.value)}
        />
        <span className="min-w-0">
          <span className="flex flex-wrap items-center gap-x-2 font-semibold">{choice.title}</span>
          <span className="text-sm text-muted">{choice.text}</span>
        </span>
      </label>
    ))}
  </fieldset>
)
