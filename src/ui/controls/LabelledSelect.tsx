/*
 * Ties a caption and an optional hint to a `Select` by one generated id, and passes all other
 * props through.
 */
import { useId, type ComponentProps } from 'react'

import { Select } from './Select'

type Props<Value extends string | number | boolean> = ComponentProps<typeof Select<Value>> & {
  label: string
  hint?: string
}

/** A `Select` under its label, outside a record's form. */
export function LabelledSelect<Value extends string | number | boolean>({ label, hint, ...select }: Props<Value>) {
  // The hint takes this id with `-hint` behind it; without a hint the select names no description.
  const id = useId()
  return (
    <div className="grid grow grid-cols-1 gap-1.5">
      <label htmlFor={id} className="text-sm font-medium">
        {label}
      </label>
      <Select id={id} aria-describedby={hint && `${id}-hint`} {...select} />
      {hint && (
        <p id={`${id}-hint`} className="text-sm text-muted">
          {hint}
        </p>
      )}
    </div>
  )
}
