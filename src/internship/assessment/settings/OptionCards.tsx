/*
 * Draws a group of radio buttons as cards with a title and a description. The caller owns the
 * choice: value decides which card is checked, and onChoose receives the whole option.
 */
import { useId } from 'react'

type Option = { value: string; title: string; description: string }

/**
 * One keeps the caller's own option type, so extra fields or a narrower value reach onChoose
 * intact.
 */
type Props<One extends Option> = {
  label: string
  options: readonly One[]
  value: string
  onChoose: (option: One) => void
}

/** A few choices, each of which needs a sentence. */
export function OptionCards<One extends Option>({ label, options, value, onChoose }: Props<One>) {
  // A name unique to this instance keeps two groups on one page from unchecking each other.
  const name = useId()
  return (
    <div role="radiogroup" aria-label={label} className="col-span-full grid gap-2">
      {options.map((option) => (
        <label
          key={option.value}
          className="grid cursor-pointer grid-cols-[auto_1fr] items-center gap-x-3 rounded-md border p-3 has-checked:border-work-mark has-checked:bg-work-soft"
        >
          <input
            type="radio"
            name={name}
            className="size-4 accent-work"
            checked={option.value === value}
            onChange={() => onChoose(option)}
          />
          <b>{option.title}</b>
          <span className="col-start-2 text-sm text-muted">{option.description}</span>
        </label>
      ))}
    </div>
  )
}
