import { useId, type ComponentProps } from 'react'

import { Select } from './Select'

type Props<Value extends string | number | boolean> = ComponentProps<typeof Select<Value>> & { label: string }

/** A `Select` under its label, outside a record's form. */
export function LabelledSelect<Value extends string | number | boolean>({ label, ...select }: Props<Value>) {
  const id = useId()
  return (
    <div className="grid grow grid-cols-1 gap-1.5">
      <label htmlFor={id} className="text-sm font-medium">
        {label}
      </label>
      <Select id={id} {...select} />
    </div>
  )
}
