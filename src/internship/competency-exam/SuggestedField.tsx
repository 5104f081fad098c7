/*
 * Offers a text input with suggestions from a native datalist, so a value outside the list can
 * still be typed. The two wrappers below feed it teacher names and partner names. The form
 * receives the name as plain text, not an id.
 */
import { useId } from 'react'
import type { FieldValues } from 'react-hook-form'

import { usePartnerNames } from '@/internship/partners/queries'
import { useGuruOptions } from '@/teachers/queries'
import { AppInput } from '@/ui/controls/AppInput'
import { Field, type FieldProps } from '@/ui/form/Field'

/** A name that may be typed freely, with those that the school knows to choose from. */
export function SuggestedField<Values extends FieldValues>({
  names,
  ...field
}: FieldProps<Values> & { names: string[] }) {
  // Ties the input to its own datalist; a fixed id would clash once a form shows several of these
  // fields.
  const id = useId()
  return (
    <Field {...field}>
      {(control) => (
        <>
          <AppInput {...control} list={id} autoComplete="off" />
          <datalist id={id}>
            {[...new Set(names)].map((name) => (
              <option key={name} value={name}>
                {name}
              </option>
            ))}
          </datalist>
        </>
      )}
    </Field>
  )
}

/**
 * The hook runs while the props are built, on each render, so the order of hooks stays constant.
 */
export function TeacherField<Values extends FieldValues>(field: FieldProps<Values>) {
  return <SuggestedField {...field} names={useGuruOptions({}).rawList.map(({ nama_guru }) => nama_guru)} />
}

export function CompanyField<Values extends FieldValues>(field: FieldProps<Values>) {
  return <SuggestedField {...field} names={usePartnerNames().rawList.map(({ nama }) => nama)} />
}
