/*
 * Changes the user's password, either by choice or as a duty that comes before everything else.
 * `passwordProblem` judges the three values in a fixed order, and the checked schema turns its
 * verdict into one issue on the field concerned. Once the write succeeds `onChanged` runs. The
 * same fields stand in an ordinary form dialog or, when the change is due, in a modal with
 * `disableClose`.
 */
import { z } from 'zod'

import { authApiModule } from '@/core/authApi'
import { useWrite } from '@/core/cache'
import { Modal } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { PasswordField } from '@/ui/form/Field'
import { FormModal, RecordFields, useRecordForm } from '@/ui/form/FormModal'

const blank = { current_password: '', new_password: '', repeated: '' }

const schema = z.object({ current_password: z.string(), new_password: z.string(), repeated: z.string() })

type Values = z.infer<typeof schema>

/** One thing at a time: what is wrong first, and where. */
export function passwordProblem({
  current_password,
  new_password,
  repeated,
}: Values): [keyof Values, string] | undefined {
  if (!current_password || !new_password) {
    // The current password is asked for first: with both empty the mark goes there, and to
    // `new_password` only when the current one is filled.
    return [current_password ? 'new_password' : 'current_password', 'Mohon isi password saat ini dan password baru.']
  }
  // Compared before the length is: 'abc' with 'abd' is a mismatch, 'abc' twice is too short.
  if (new_password !== repeated) return ['repeated', 'Konfirmasi password tidak cocok.']
  if (new_password.length < 8) return ['new_password', 'Password baru minimal 8 karakter.']
  return new_password === current_password
    ? ['new_password', 'Password baru harus berbeda dari password saat ini.']
    : undefined
}

const checked = schema.superRefine((values, context) => {
  // Without a problem the empty array leaves `field` undefined, and no issue is added.
  const [field, message] = passwordProblem(values) ?? []
  if (field) context.addIssue({ code: 'custom', path: [field], message })
})

type Props = {
  /** Nothing else can be done before: `onClose` then leaves the application. */
  isDue?: boolean
  /**
   * Falls back to `onClose`. Where the change is due, that would leave the application after a
   * success, so such a caller passes its own.
   */
  onChanged?: () => void
  onClose: () => void
}

export default function ChangePasswordModal({ isDue, onClose, onChanged = onClose }: Props) {
  const change = useWrite(authApiModule.changePassword, [], { done: 'Password berhasil diperbarui.' })
  const form = useRecordForm({
    schema: checked,
    blank,
    // `repeated` has done its work in the schema and is not sent.
    save: ({ current_password, new_password }) =>
      change.mutate({ current_password, new_password }, { onSuccess: onChanged }),
  })
  const fields = {
    form,
    save: change,
    submitText: 'Ganti Password',
    cancelText: isDue ? 'Keluar' : 'Batal',
    failed: 'Gagal mengganti password.',
    onClose,
    children: (
      <>
        {isDue && (
          <AppAlert variant="warning" className="col-span-full">
            Kata sandi Anda diatur ulang oleh sekolah. Buat kata sandi baru yang hanya Anda ketahui untuk melanjutkan.
          </AppAlert>
        )}
        <PasswordField
          form={form}
          wide
          name="current_password"
          label="Password Saat Ini"
          autoComplete="current-password"
        />
        <PasswordField
          form={form}
          wide
          name="new_password"
          label="Password Baru"
          hint="Minimal 8 karakter."
          autoComplete="new-password"
        />
        <PasswordField form={form} wide name="repeated" label="Konfirmasi Password Baru" autoComplete="new-password" />
      </>
    ),
  }
  if (!isDue) return <FormModal title="Ganti Password" size="md" {...fields} />
  return (
    <Modal title="Ganti Password" size="md" disableClose onClose={onClose}>
      <RecordFields {...fields} />
    </Modal>
  )
}
