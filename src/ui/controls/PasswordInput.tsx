/*
 * Wraps an `AppInput` with a button that switches its type between `password` and `text`, and adds
 * a labelled frame when there is a label.
 */
import { Eye, EyeOff } from 'lucide-react'
import { useId, useState, type ComponentProps, type ReactNode } from 'react'

import { IconButton } from './AppButton'
import { AppInput } from './AppInput'
import { FieldFrame } from './FieldFrame'

type Props = Omit<ComponentProps<typeof AppInput>, 'type' | 'error'> & { hint?: ReactNode }

/** A password, which its owner may look at. */
export function PasswordInput({ label, errorText, hint, ...input }: Props) {
  const [shown, show] = useState(false)
  const ownId = useId()
  // The caller's id goes first. Label and input must get the same one, or the label would point
  // nowhere.
  const id = input.id ?? ownId
  const control = (
    <div className="relative">
      <AppInput {...input} id={id} type={shown ? 'text' : 'password'} className="pr-11" />
      <div className="absolute inset-y-0 right-0">
        <IconButton
          label={shown ? 'Sembunyikan sandi' : 'Tampilkan sandi'}
          icon={shown ? EyeOff : Eye}
          onClick={() => show(!shown)}
        />
      </div>
    </div>
  )
  // The frame carries label, error and hint; without a label the bare control is returned.
  if (!label) return control
  return (
    <FieldFrame label={label} htmlFor={id} error={errorText} hint={hint}>
      {control}
    </FieldFrame>
  )
}
