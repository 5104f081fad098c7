import { SmartStudentPicker } from '@/pickers/SmartStudentPicker'
import { AppButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'

import { targetOf, type Register, type Target } from './rules'

type Props = {
  register: Register
  target: Target | undefined
  disabled: boolean
  /** One that may still lie at the reader, which reads it again: it names nobody here. */
  lastCard?: string | null
  onChange: (target?: Target) => void
}

/** Finds whose turn it is, and then says so. The search takes the focus each time, so the hands stay on the keys. */
export function NextPerson({ register, target, disabled, lastCard, onChange }: Props) {
  const isStudent = register === 'siswa'
  if (!target) {
    return (
      <FieldFrame label={isStudent ? 'Cari siswa' : 'Cari guru'} htmlFor="next-person">
        <SmartStudentPicker
          id="next-person"
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the dialog exists to go from one person to the next
          autoFocus
          mode={register}
          // Photos and cards are made before their first day.
          alsoFind={isStudent && 'newcomers'}
          placeholder={isStudent ? 'Ketik nama, NIS, atau NISN...' : 'Ketik nama atau NIP...'}
          onCode={(code) => Promise.resolve(!!code && code === lastCard)}
          onSelect={(person) => onChange(targetOf(person))}
        />
      </FieldFrame>
    )
  }
  return (
    <div className="flex items-center gap-3 rounded-md border border-pick-line bg-pick-soft px-3 py-2">
      <div className="min-w-0 grow">
        <p className="text-base font-semibold">{target.name}</p>
        <p className="text-sm text-muted">
          {isStudent ? 'NISN/NIS' : 'NIP'}: {target.identifier}
        </p>
      </div>
      <AppButton variant="outline" size="sm" disabled={disabled} onClick={() => onChange(undefined)}>
        Ganti
      </AppButton>
    </div>
  )
}
