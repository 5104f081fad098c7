/*
 * Lets a form hold a student's id while the screen shows the person. The form's value alone
 * decides what is drawn: an empty one brings the picker, an id brings the chip. The form keeps no
 * more than the id, so what the chip shows sits in local state, and `choose` sets both before it
 * tells the caller.
 */
import { useState } from 'react'
import type { FieldValues } from 'react-hook-form'

import { AppButton } from '@/ui/controls/AppButton'
import { Field, type FieldProps } from '@/ui/form/Field'
import { StudentIdentityChip } from '@/ui/people/StudentIdentityChip'

import { SmartStudentPicker } from './SmartStudentPicker'

type Student = {
  kelas_id?: string | null
  nama_siswa: string
  nis?: string | null
  foto?: string | null
  Kelas?: { nama_kelas: string } | null
}

type Props<Values extends FieldValues> = Pick<FieldProps<Values>, 'form' | 'name' | 'disabled'> & {
  /** Whom the form names when it opens. */
  student?: Student | null
  label?: string
  placeholder?: string
  onChange?: (student?: Student) => void
}

/** Holds the id of the student whom a record is about: found by name, card or code, then shown. */
export function StudentField<Values extends FieldValues>(props: Props<Values>) {
  const { student: first, label = 'Siswa', placeholder, onChange, ...field } = props
  // `first` counts on the first render only; from then on `choose` alone changes who is shown.
  const [student, show] = useState(first)
  return (
    <Field {...field} label={label} required wide>
      {(control) => {
        function choose(picked?: Student & { id: string }) {
          show(picked)
          // Called without a student, this writes an empty text, which the test below takes as
          // nobody, so the picker comes back.
          control.onChange(picked?.id ?? '')
          onChange?.(picked)
        }
        if (!control.value)
          return <SmartStudentPicker id={control.id} ref={control.ref} placeholder={placeholder} onSelect={choose} />
        return (
          <div className="flex min-w-0 items-center justify-between gap-2 rounded-md bg-sunken px-3 py-2">
            <StudentIdentityChip
              foto={student?.foto}
              nama={student?.nama_siswa}
              nis={student?.nis}
              kelas={student?.Kelas?.nama_kelas}
            />
            {!control.disabled && (
              <AppButton data-undo size="sm" variant="outline" onClick={() => choose()}>
                Ganti Siswa
              </AppButton>
            )}
          </div>
        )
      }}
    </Field>
  )
}
