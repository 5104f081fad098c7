/*
 * Asks for a new password twice, checks both entries against the schema and sends only the first
 * of them for the given user.
 */
import { z } from 'zod'

import { PasswordField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import type { User } from './rules'
import { useResetPassword } from './writes'

/**
 * Seven characters are refused and eight pass; nothing is trimmed, so spaces count. The path puts
 * the mismatch message at the second field instead of on the form as a whole.
 */
const schema = z
  .object({ password: z.string().min(8, 'Password minimal 8 karakter'), confirm_password: z.string() })
  .refine(({ password, confirm_password }) => password === confirm_password, {
    path: ['confirm_password'],
    message: 'Konfirmasi password tidak cocok',
  })

/** Gives somebody a new password who has forgotten the old one. */
export function ResetPasswordModal({ user, onClose }: { user: User; onClose: () => void }) {
  const reset = useResetPassword(user)
  const form = useRecordForm({
    schema,
    blank: { password: '', confirm_password: '' },
    // Closing hangs on success, so after a failure the dialog stays open with the error and can be
    // sent again.
    save: ({ password }) => reset.mutate(password, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title={`Reset Password ${user.full_name || user.email}`}
      size="md"
      form={form}
      save={reset}
      failed="Terjadi kesalahan saat reset password"
      submitText="Reset Password"
      onClose={onClose}
    >
      <PasswordField form={form} name="password" label="Password Baru" required wide autoComplete="new-password" />
      <PasswordField
        form={form}
        name="confirm_password"
        label="Konfirmasi Password"
        required
        wide
        autoComplete="new-password"
      />
    </FormModal>
  )
}
