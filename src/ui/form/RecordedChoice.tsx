import type { ComponentProps } from 'react'
import { useWatch, type FieldValues } from 'react-hook-form'

import { SelectField } from './Choice'

/** A choice from a short list that also offers what is recorded, when the list does not know it. */
export function RecordedChoice<Values extends FieldValues>(props: ComponentProps<typeof SelectField<Values, string>>) {
  const { form, name, options } = props
  const value: string = useWatch({ control: form.control, name })
  const isKnown = !value || options.some((option) => option.value === value)
  return (
    <SelectField placeholder="Pilih" {...props} options={isKnown ? options : [{ value, label: value }, ...options]} />
  )
}
