import { useId, type ComponentProps, type ReactNode } from 'react'

import { mergeClassNames } from '@/ui/theme/classNames'

import { FieldFrame, useFieldTies } from './FieldFrame'
import { Icon, type IconInput } from './Icon'

type Notes = {
  label?: ReactNode
  /** What is wrong, or only that something is. */
  error?: ReactNode
  errorText?: ReactNode
}

type InputProps = Omit<ComponentProps<'input'>, 'size'> &
  Notes & {
    leftIcon?: IconInput
    size?: 'default' | 'auth'
    /** What is typed takes the place of what stands there. */
    isReplaced?: boolean
  }

/** A one-line field, with label and error where they are given. Takes the bindings of a form as they come. */
export function AppInput({ label, error, errorText, leftIcon, size, isReplaced, className, ...input }: InputProps) {
  return (
    <Framed {...{ label, error, errorText }} control={input}>
      {(ties) => {
        const field = (
          <input
            // Scrolling the page must not count a forgotten number up or down.
            onWheel={({ currentTarget }) => input.type === 'number' && currentTarget.blur()}
            onFocus={({ target }) => isReplaced && target.select()}
            {...input}
            {...ties}
            className={mergeClassNames('control', size === 'auth' && 'px-4', leftIcon && 'pl-10', className)}
          />
        )
        if (!leftIcon) return field
        return (
          <span className="relative block">
            <span className="pointer-events-none absolute inset-y-0 left-3 grid place-items-center text-muted">
              <Icon icon={leftIcon} size={18} />
            </span>
            {field}
          </span>
        )
      }}
    </Framed>
  )
}

/** For text of several lines. */
export const Textarea = ({ label, error, errorText, className, ...area }: ComponentProps<'textarea'> & Notes) => (
  <Framed {...{ label, error, errorText }} control={area}>
    {(ties) => <textarea rows={3} {...area} {...ties} className={mergeClassNames('control h-auto py-2', className)} />}
  </Framed>
)

type FramedProps = Notes & {
  control: Pick<
    ComponentProps<'input'>,
    'id' | 'required' | `aria-${'label' | 'labelledby' | 'describedby' | 'invalid'}`
  >
  children: (ties: ReturnType<typeof useFieldTies>) => ReactNode
}

function Framed({ label, error, errorText, control, children }: FramedProps) {
  const ownId = useId()
  const text = errorText || (typeof error !== 'boolean' && error)
  const isFramed = !!label || !!text
  const id = control.id ?? (isFramed ? ownId : undefined)
  const ties = useFieldTies({
    ...control,
    id,
    'aria-describedby': isFramed ? `${ownId}-notes` : control['aria-describedby'],
    'aria-invalid': !!error || !!errorText || control['aria-invalid'],
  })
  if (!isFramed) return children(ties)
  return (
    <FieldFrame label={label} required={control.required} htmlFor={id} error={text} notesId={`${ownId}-notes`}>
      {children(ties)}
    </FieldFrame>
  )
}
