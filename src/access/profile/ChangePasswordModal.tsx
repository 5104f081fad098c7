import { z } from 'zod'

import { authApiModule } from '@/core/authApi'
import { useWrite } from '@/core/cache'
import { PasswordField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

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
    return [current_password ? 'new_password' : 'current_password', 'Mohon isi password saat ini dan password baru.']
  }
  if (new_password !== repeated) return ['repeated', 'Konfirmasi password tidak cocok.']
  return new_password.length < 8 ? ['new_password', 'Password baru minimal 8 karakter.'] : undefined
}

const checked = schema.superRefine((values, context) => {
  const [field, message] = passwordProblem(values) ?? []
  if (field) context.addIssue({ code: 'custom', path: [field], message })
})

export default function ChangePasswordModal({ onClose }: { onClose: () => void }) {
  const change = useWrite(authApiModule.changePassword, [], { done: 'Password berhasil diperbarui.' })
  const form = useRecordForm({
    schema: checked,
    blank,
    save: ({ current_password, new_password }) =>
      change.mutate({ current_password, new_password }, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title="Ganti Password"
      size="md"
      form={form}
      save={change}
      submitText="Ganti Password"
      cancelText="Batal"
      failed="Gagal mengganti password."
      onClose={onClose}
    >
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
    </FormModal>
  )
}
