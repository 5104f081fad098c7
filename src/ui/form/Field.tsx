import {
  createContext,
  use,
  useCallback,
  useEffect,
  useId,
  useRef,
  useState,
  type ComponentProps,
  type InputEvent,
  type ReactNode,
} from 'react'
import {
  get,
  useController,
  type ControllerRenderProps,
  type FieldPath,
  type FieldValues,
  type UseFormReturn,
} from 'react-hook-form'

import { formatTanggalIndonesia } from '@/core/dates'
import { formatRupiah } from '@/core/format'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { DatePicker } from '@/ui/controls/DatePicker'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { MoneyInput } from '@/ui/controls/MoneyInput'
import { PasswordInput } from '@/ui/controls/PasswordInput'
import { decimalComma, ungrouped } from '@/ui/controls/typedNumbers'
import { focusQuietly } from '@/ui/dialog/layers'

export type FieldProps<Values extends FieldValues, Name extends FieldPath<Values> = FieldPath<Values>> = {
  form: Pick<UseFormReturn<Values>, 'control' | 'clearErrors'>
  name: Name
  label: string
  hint?: ReactNode
  /** Stands below the value, also where the record is only shown: the paper that proves it. */
  attachment?: ReactNode
  /** `true` draws the star. A text is the check itself, for a form without a schema. */
  required?: true | string
  /** Takes the whole width of a form with two columns. */
  wide?: boolean
  disabled?: boolean
  /** Words the value where the record is only shown. */
  show?: (value: never) => ReactNode
}

type Control<Values extends FieldValues, Name extends FieldPath<Values>> = ControllerRenderProps<Values, Name> & {
  id: string
  'aria-invalid': boolean
  'aria-describedby': string
}

type Props<Values extends FieldValues, Name extends FieldPath<Values>> = FieldProps<Values, Name> & {
  children: (control: Control<Values, Name>) => ReactNode
}

/** What the fields of one form share. */
export const FormFrame = createContext({
  /** The record is shown, not changed. */
  isView: false,
  /** The fields on screen, by name, for the list of what is wrong. */
  labels: new Map<string, string>(),
})

/** The error of a field that somebody else has changed while the user did. */
export const CHANGED = 'changed'

/** Binds any control to a form: `{(control) => <KelasSelect {...control} onValueChange={control.onChange} />}`. */
export function Field<Values extends FieldValues, Name extends FieldPath<Values>>(props: Props<Values, Name>) {
  const { form, name, label, attachment, hint = attachment, required, wide, disabled, show, children } = props
  const rules = typeof required === 'string' ? { required } : {}
  const { field, fieldState, formState } = useController({ control: form.control, name, rules })
  const { error } = fieldState
  const { isView, labels } = use(FormFrame)
  const id = useId()
  const { ref: hold } = field
  const ref = useCallback((element: HTMLElement | null) => hold(element && { focus: () => reveal(element) }), [hold])
  useEffect(() => {
    labels.set(name, label)
    return () => void labels.delete(name)
  }, [labels, name, label])

  const take = (theirs: unknown) => {
    field.onChange(theirs)
    form.clearErrors(name)
  }
  if (isView) {
    const value = show ? show(field.value as never) : (field.value as ReactNode)
    const attached = attachment && (
      <>
        {value || '-'}
        {attachment}
      </>
    )
    return <DetailRow label={label} value={attached || value} className={wide ? 'col-span-full' : ''} />
  }
  return (
    <FieldFrame
      label={label}
      htmlFor={id}
      notesId={`${id}-notes`}
      required={required === true}
      hint={hint}
      error={
        error?.type === CHANGED ? (
          <ChangedByOthers value={get(formState.defaultValues, name) as never} show={show} onTake={take} />
        ) : (
          error?.message
        )
      }
      className={wide ? 'col-span-full' : ''}
    >
      {children({
        ...field,
        ref,
        id,
        disabled: disabled || field.disabled,
        'aria-invalid': fieldState.invalid,
        'aria-describedby': `${id}-notes`,
      })}
    </FieldFrame>
  )
}

type ChangedProps = { value: never; show?: (value: never) => ReactNode; onTake: (value: unknown) => void }

/** Shows what the field holds by now, before anything is replaced. */
function ChangedByOthers({ value, show, onTake }: ChangedProps) {
  const text = show?.(value)
  return (
    <>
      Sementara itu diubah orang lain{text ? <>: “{text}”</> : show && ': dikosongkan'}. Simpan lagi untuk menggantinya,
      atau{' '}
      <button type="button" className="font-semibold underline" onClick={() => onTake(value)}>
        pakai yang baru
      </button>
    </>
  )
}

/** A refused form leads to its first wrong field. A list that opened there would cover what is said about it. */
function reveal(element: HTMLElement) {
  element.scrollIntoView({ block: 'nearest' })
  focusQuietly(element)
}

type InputSettings = Pick<
  ComponentProps<'input'>,
  'placeholder' | 'autoComplete' | 'inputMode' | 'maxLength' | 'min' | 'max' | 'step'
>

type TextProps<Values extends FieldValues> = FieldProps<Values> &
  InputSettings & { type?: 'text' | 'email' | 'tel' | 'url' | 'date' | 'month' | 'time' | 'datetime-local' | 'color' }

/** Splits what belongs to the field from what belongs to its input. */
function settingsOf<Values extends FieldValues>(props: FieldProps<Values> & InputSettings) {
  const { placeholder, autoComplete, inputMode, maxLength, min, max, step, ...field } = props
  return { field, input: { placeholder, autoComplete, inputMode, maxLength, min, max, step } }
}

const asItIs = (value: ReactNode) => value

/** One line of text, or a date that is typed: birthdays are too far away for a calendar. */
export function TextField<Values extends FieldValues>({ type, ...props }: TextProps<Values>) {
  const { field, input } = settingsOf(props)
  return (
    <Field show={type === 'date' ? formatTanggalIndonesia : asItIs} {...field}>
      {(control) => <AppInput {...input} {...control} type={type} value={control.value ?? ''} />}
    </Field>
  )
}

/**
 * Holds a number, or `null` while it is empty. Whole ones take `inputMode="numeric"`, and `hasThousands` is for what may
 * be either, as 1.250 sheets and 2,5 kilograms.
 */
export function NumberField<Values extends FieldValues>(
  props: FieldProps<Values> & InputSettings & { hasThousands?: boolean },
) {
  const { field, input } = settingsOf(props)
  return (
    <Field show={asItIs} {...field}>
      {(control) => <NumberInput {...input} {...control} hasThousands={props.hasThousands} />}
    </Field>
  )
}

type NumberProps = Omit<ComponentProps<typeof AppInput>, 'value' | 'onChange'> & {
  value: number | null
  onChange: (value: number | null) => void
  hasThousands?: boolean
}

function NumberInput({ value, onChange, onBlur, hasThousands, ...input }: NumberProps) {
  const hasComma = useRef(false)
  // To an Indonesian browser "85," is no number, and it tells none. 85 is meant, unless more digits follow.
  const [isOpenEnded, setOpenEnded] = useState(false)
  return (
    <AppInput
      {...input}
      onBeforeInput={(event: InputEvent<HTMLInputElement>) => {
        if (/[.,]/.test(event.data)) hasComma.current = event.data.includes(',')
        decimalComma.onBeforeInput(event)
      }}
      type="number"
      inputMode={input.inputMode ?? 'decimal'}
      value={isOpenEnded ? '' : (value ?? '')}
      onChange={({ target }) => {
        const isOpen = target.validity.badInput && typeof value === 'number'
        const isGrouped = input.inputMode === 'numeric' || (hasThousands && !hasComma.current)
        const typed = isGrouped ? ungrouped(target.value) : target.value
        setOpenEnded(isOpen)
        onChange(isOpen ? Math.trunc(value) : typed ? Number(typed) : null)
      }}
      onBlur={(event) => {
        setOpenEnded(false)
        onBlur?.(event)
      }}
    />
  )
}

/** Holds rupiah as a number, or `null` while it is empty. */
export const MoneyField = <Values extends FieldValues>(props: FieldProps<Values> & { placeholder?: string }) => {
  const { placeholder, ...field } = props
  return (
    <Field show={formatRupiah} {...field}>
      {(control) => <MoneyInput {...control} placeholder={placeholder} />}
    </Field>
  )
}

export function PasswordField<Values extends FieldValues>(props: TextProps<Values>) {
  const { field, input } = settingsOf(props)
  return (
    <Field show={() => '••••••••'} {...field}>
      {(control) => <PasswordInput {...input} {...control} value={control.value ?? ''} />}
    </Field>
  )
}

type TextareaProps<Values extends FieldValues> = FieldProps<Values> &
  Pick<ComponentProps<'textarea'>, 'rows' | 'placeholder' | 'maxLength'>

export const TextareaField = <Values extends FieldValues>(props: TextareaProps<Values>) => {
  const { rows, placeholder, maxLength, ...field } = props
  return (
    <Field wide show={(text: string) => text && <span className="whitespace-pre-line">{text}</span>} {...field}>
      {(control) => <Textarea {...{ rows, placeholder, maxLength }} {...control} value={control.value ?? ''} />}
    </Field>
  )
}

/** A date near today, chosen from a calendar. */
export const DateField = <Values extends FieldValues>(props: FieldProps<Values> & { placeholder?: string }) => {
  const { placeholder, ...field } = props
  return (
    <Field show={formatTanggalIndonesia} {...field}>
      {(control) => <DatePicker {...control} placeholder={placeholder} />}
    </Field>
  )
}
