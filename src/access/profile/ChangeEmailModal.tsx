/*
 * Lets the signed-in user swap the login address, provided the current password is given too. The
 * schema lets through only a filled pair with a well-formed address; the write then sends both
 * values and reads the session anew. `onClose` hangs on the success of that whole write, so a
 * refused password leaves the dialog open with what was typed.
 */
import { z } from 'zod'

import { userApi } from '@/access/admin/api'
import { useWrite } from '@/core/cache'
import { PasswordField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { isEmail } from './email'
import { reloadSession } from './useMyProfile'

const blank = { new_email: '', current_password: '' }

const schema = z
  .object({ new_email: z.string(), current_password: z.string() })
  .superRefine(({ new_email, current_password }, context) => {
    if (!new_email || !current_password) {
      // With both fields empty the issue lands on `new_email` alone; `current_password` is marked
      // only once an address is there. One message thus covers both gaps.
      const path = [new_email ? 'current_password' : 'new_email']
      context.addIssue({ code: 'custom', path, message: 'Mohon isi email baru dan password saat ini.' })
    } else if (!isEmail(new_email)) {
      context.addIssue({ code: 'custom', path: ['new_email'], message: 'Format email tidak valid.' })
    }
  })

export default function ChangeEmailModal({ onClose }: { onClose: () => void }) {
  const change = useWrite(
    async ({ new_email, current_password }: typeof blank) => {
      await userApi.changeMyEmail(new_email, current_password)
      // Has to follow the change, or the session would be read with the old address still in it.
      await reloadSession()
    },
    ['users'],
    { done: 'Email berhasil diperbarui.' },
  )
  const form = useRecordForm({ schema, blank, save: (values) => change.mutate(values, { onSuccess: onClose }) })
  return (
    <FormModal
      title="Ganti Email"
      size="md"
      form={form}
      save={change}
      submitText="Ganti Email"
      failed="Gagal mengganti email."
      onClose={onClose}
    >
      <TextField
        form={form}
        wide
        type="email"
        name="new_email"
        label="Email Baru"
        hint="Dipakai untuk masuk ke aplikasi."
        autoComplete="email"
      />
      <PasswordField
        form={form}
        wide
        name="current_password"
        label="Password Saat Ini"
        autoComplete="current-password"
      />
    </FormModal>
  )
}
