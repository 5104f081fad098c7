/*
 * Sets a new password for one student, and the login address along with it. The schema is built
 * from the student at hand, useRecordForm ties it to the fields and to a fresh reading of the
 * record, and a successful save closes the dialog.
 */
import { z } from 'zod'

import { siswaApi } from '@/students/api'
import type { Siswa } from '@/students/rules'
import { useChangeSiswa } from '@/students/writes'
import { accountEmail } from '@/teachers/register/rules'
import { PasswordField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

/**
 * A function because the rule for the address depends on the one the account has now. A mismatch
 * of the passwords is reported at the repeated field.
 */
const schemaFor = ({ User }: Siswa) =>
  z
    .object({
      email: accountEmail(User?.email).toLowerCase(),
      password: z.string().min(8, 'Password minimal 8 karakter.'),
      repeated: z.string(),
    })
    .refine(({ password, repeated }) => password === repeated, { path: ['repeated'], message: 'Password tidak sama.' })

/** Gives one student a new password. */
export default function AccountDialog({ siswa, onClose }: { siswa: Siswa; onClose: () => void }) {
  const { id, nama_siswa } = siswa
  const save = useChangeSiswa({ done: `Password ${nama_siswa} berhasil direset` })
  const form = useRecordForm({
    schema: schemaFor(siswa),
    blank: { email: '', password: '', repeated: '' },
    record: siswa,
    readAgain: siswaApi.detail,
    // Only the address comes from the record; a student without an account starts with an empty
    // one.
    shown: ({ User }) => ({ email: User?.email ?? '' }),
    // An empty address becomes undefined and is left out of the changes. The repeated password has
    // done its work in the schema and is not sent.
    save: ({ email, password }) =>
      save.mutate({ id, changes: { email: email || undefined, password } }, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title={`Reset Password: ${nama_siswa}`}
      size="lg"
      form={form}
      save={save}
      submitText="Reset Password"
      failed="Gagal mereset password."
      onClose={onClose}
    >
      <TextField form={form} wide type="email" name="email" label="Email Login" autoComplete="off" />
      <PasswordField form={form} name="password" label="Password Baru" required autoComplete="new-password" />
      <PasswordField form={form} name="repeated" label="Ulangi Password" required autoComplete="new-password" />
    </FormModal>
  )
}
