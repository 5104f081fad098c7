import type { ComponentProps } from 'react'
import type { FieldValues } from 'react-hook-form'

import { AppInput } from '@/ui/controls/AppInput'

import { Field, type FieldProps } from './Field'
import { SHORTEST_CODE, useScansWithin } from './useScansWithin'

type Props<Values extends FieldValues> = FieldProps<Values> & { placeholder?: string }

/** A card's number, or an article's code. One that is read takes the place of the old one, and its Enter sends no form. */
export const CodeField = <Values extends FieldValues>({ placeholder, ...field }: Props<Values>) => (
  <Field show={(number) => number} {...field}>
    {(control) => <CodeInput {...control} placeholder={placeholder} value={control.value ?? ''} />}
  </Field>
)

function CodeInput({ onChange, ...input }: ComponentProps<typeof AppInput> & { onChange: (text: string) => void }) {
  const hearReader = useScansWithin(
    () => {},
    (code, _before, isSure) => {
      if (!isSure && code.length < SHORTEST_CODE) return false
      onChange(code)
      return true
    },
  )
  return (
    <AppInput autoComplete="off" {...input} onKeyDown={hearReader} onChange={({ target }) => onChange(target.value)} />
  )
}
