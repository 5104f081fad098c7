import clsx from 'clsx'
import { CircleAlert, Eye, EyeOff } from 'lucide-react'
import { createContext, use, useId, useState, type ReactNode } from 'react'
import { createPortal } from 'react-dom'
import { useController, type FieldPath, type FieldValues, type UseFormReturn } from 'react-hook-form'

import { IconButton } from '@/ui/controls/AppButton'

export type FieldProps<Values extends FieldValues> = {
  form: UseFormReturn<Values>
  name: FieldPath<Values>
  label: string
  hint?: string
  /** `true` draws the star. A text is the check itself, for a form without a schema. */
  required?: true | string
  /** Takes the whole width of a form with two columns. */
  wide?: boolean
}

type Control<Values extends FieldValues> = ReturnType<typeof useController<Values>>['field'] & {
  id: string
  'aria-invalid': boolean
  'aria-describedby': string
}

type Props<Values extends FieldValues> = FieldProps<Values> & {
  children: (control: Control<Values>) => ReactNode
}

/** The list on top of a refused form, into which each wrong field writes a link to itself. */
export const WrongFields = createContext<Element | null>(null)

/** What all form controls have in common: label, hint, error, and their ties to the control. */
export function Field<Values extends FieldValues>(props: Props<Values>) {
  const { form, name, label, hint, required, wide, children } = props
  const rules = typeof required === 'string' ? { required } : {}
  const { field, fieldState } = useController({ control: form.control, name, rules })
  const wrongFields = use(WrongFields)
  const id = useId()
  const notes = `${id}-notes`
  return (
    <div className={clsx('grid content-start gap-1', wide && 'col-span-full')}>
      <label
        htmlFor={id}
        className={clsx(
          'text-sm font-medium',
          required === true && "after:ml-1 after:text-danger-ink after:content-['*']",
        )}
      >
        {label}
      </label>
      {children({ ...field, id, 'aria-invalid': fieldState.invalid, 'aria-describedby': notes })}
      <div id={notes} className="text-sm text-muted empty:hidden">
        {fieldState.error ? (
          <span className="flex gap-1.5 text-danger-ink">
            <CircleAlert className="mt-0.5 size-3.5 shrink-0" aria-hidden />
            <span>{fieldState.error.message}</span>
          </span>
        ) : (
          hint
        )}
      </div>
      {fieldState.error &&
        wrongFields &&
        createPortal(
          <button type="button" className="mr-3 underline" onClick={() => form.setFocus(name)}>
            {label}
          </button>,
          wrongFields,
        )}
    </div>
  )
}

type TextProps<Values extends FieldValues> = FieldProps<Values> & { placeholder?: string; autoComplete?: string }

export const TextField = <Values extends FieldValues>({ placeholder, autoComplete, ...field }: TextProps<Values>) => (
  <Field {...field}>
    {(control) => <input {...control} placeholder={placeholder} autoComplete={autoComplete} className="control" />}
  </Field>
)

export function PasswordField<Values extends FieldValues>({ autoComplete, ...field }: TextProps<Values>) {
  const [shown, show] = useState(false)
  return (
    <Field {...field}>
      {(control) => (
        <div className="relative">
          <input
            {...control}
            type={shown ? 'text' : 'password'}
            autoComplete={autoComplete}
            className="control pr-11"
          />
          <div className="absolute inset-y-0 right-0">
            <IconButton
              label={shown ? 'Sembunyikan sandi' : 'Tampilkan sandi'}
              icon={shown ? EyeOff : Eye}
              onClick={() => show(!shown)}
            />
          </div>
        </div>
      )}
    </Field>
  )
}
