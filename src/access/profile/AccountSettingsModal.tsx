/*
 * Shows a form in which a teacher changes phone number, login email and password. The stored
 * settings, worked out from the record, serve as the yardstick: validation and saving both compare
 * the typed values with them to decide whether the old password is needed. After a successful save
 * the session is reloaded and the dialog closes.
 */
import toast from 'react-hot-toast'
import { z } from 'zod'

import { readOwnGuru } from '@/teachers/identity/api'
import { useUpdateMyGuruProfile } from '@/teachers/identity/writes'
import { PasswordField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { isEmail } from './email'
import { reloadSession } from './useMyProfile'

type Settings = { no_hp: string; email: string }
/**
 * The same fields as they come from a record, where each may be missing or null.
 */
type Contact = { [Field in keyof Settings]?: string | null }
type Props = {
  guru: Contact & { User?: Contact | null }
  /** Where the record names none. */
  email?: string
  onClose: () => void
}

/**
 * The password fields are not part of the record, so they start empty.
 */
const blank = { no_hp: '', email: '', old_password: '', new_password: '' }

const schema = z.object({ no_hp: z.string(), email: z.string(), old_password: z.string(), new_password: z.string() })

/** Who changes how a teacher signs in must know the password, whoever holds the phone. */
const needsPassword = (settings: Settings & { new_password: string }, stored: Settings) =>
  !!settings.new_password || settings.email.trim().toLowerCase() !== stored.email.toLowerCase()

/** How a teacher is reached and signs in. */
export default function AccountSettingsModal({ guru, email: usual = '', onClose }: Props) {
  const save = useUpdateMyGuruProfile()
  // The number prefers the teacher's record, the email prefers the account in `User`. Because of
  // `||`, an empty string falls through just as null does.
  const settingsOf = ({ User, no_hp, email }: Props['guru']): Settings => ({
    no_hp: no_hp || User?.no_hp || '',
    email: User?.email || email || usual,
  })
  const stored = settingsOf(guru)
  // The plain schema accepts any strings; these checks need `stored`, so they are added inside the
  // component.
  const checked = schema.superRefine((values, context) => {
    const refuse = (field: keyof typeof blank, message: string) =>
      context.addIssue({ code: 'custom', path: [field], message })
    // An untouched email is not checked, so an unusual stored one does not block a change of
    // number.
    if (values.email !== stored.email && !isEmail(values.email.trim())) refuse('email', 'Format email tidak valid.')
    // The email is compared trimmed and without regard to case, so changing only its capitals asks
    // for no password.
    if (needsPassword(values, stored) && !values.old_password) refuse('old_password', 'Password lama wajib diisi!')
  })
  const form = useRecordForm({
    schema: checked,
    blank,
    record: guru,
    // Falls back to the record already at hand when the new read yields none.
    readAgain: async () => (await readOwnGuru()) ?? guru,
    shown: settingsOf,
    save: ({ no_hp, email, old_password, new_password }) => {
      // Clearing a stored number sends an empty string, while a number that was empty and stays so
      // is left out. An old password typed without need is not sent either.
      const changes = {
        // A number that the school has not told stays as it is.
        ...((no_hp || stored.no_hp) && { no_hp }),
        email: email.trim(),
        ...(needsPassword({ no_hp, email, new_password }, stored) && { old_password }),
        ...(new_password && { new_password }),
      }
      save.mutate(changes, {
        onSuccess: () => {
          toast.success('Pengaturan akun & password berhasil diperbarui!')
          // Not awaited, so the dialog closes without waiting for the session.
          void reloadSession()
          onClose()
        },
      })
    },
  })
  return (
    <FormModal
      title="Pengaturan Akun"
      size="lg"
      form={form}
      save={save}
      submitText="Simpan"
      failed="Gagal memperbarui akun."
      onClose={onClose}
    >
      <TextField form={form} type="tel" name="no_hp" label="No. HP / WhatsApp" autoComplete="tel" />
      <TextField form={form} type="email" name="email" label="Email Login" autoComplete="email" />
      <PasswordField
        form={form}
        name="old_password"
        label="Password Lama"
        hint="Untuk mengganti email atau password."
        autoComplete="current-password"
      />
      <PasswordField
        form={form}
        name="new_password"
        label="Password Baru"
        hint="Kosongkan bila tidak diganti."
        autoComplete="new-password"
      />
    </FormModal>
  )
}
