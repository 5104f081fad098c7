/*
 * Sets a new password with the token from the address. The form keeps two typed passwords, and its
 * button stays disabled until the token exists and both entries agree. Submitting sends the token
 * and the first entry. Success replaces the form with a way to the login page, while a failure
 * leaves it filled in for another try.
 */
import { useMutation } from '@tanstack/react-query'
import { CircleCheck, LockKeyhole } from 'lucide-react'
import { useState, type FormEvent } from 'react'
import { Link, useSearchParams } from 'react-router'

import { authApiModule } from '@/core/authApi'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { PasswordInput } from '@/ui/controls/PasswordInput'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { AuthFrame } from './AuthFrame'
import { AuthHead } from './AuthHead'
import { LoginLink } from './LoginLink'

/** Where the recovery e-mail leads: sets a new password. */
export default function ResetPasswordConfirmPage() {
  const [query] = useSearchParams()
  // A missing token and one made only of spaces both become empty, which disables the button and
  // shows the link for a new request.
  const token = query.get('token')?.trim() ?? ''
  const [password, setPassword] = useState('')
  const [again, setAgain] = useState('')
  // The repeated password is only compared on the page and isn't sent.
  const reset = useMutation({ mutationFn: () => authApiModule.confirmPasswordReset(token, password) })

  // There are no checks here because the disabled submit button guards them. Browsers don't submit
  // a form with the Enter key either while its submit button is disabled.
  function submit(event: FormEvent) {
    event.preventDefault()
    reset.mutate()
  }

  // Returning here takes the form away, so it can't be sent again after the password was changed.
  if (reset.isSuccess) {
    return (
      <AuthFrame title="Atur Ulang Sandi">
        <div className="grid gap-6 px-5 py-8 sm:px-10">
          <AuthHead icon={CircleCheck} tone="success" title="Sandi Berhasil Diperbarui!">
            {reset.data.message ||
              'Password Anda telah berhasil diperbarui. Silakan masuk menggunakan kata sandi baru Anda.'}
          </AuthHead>
          <LoginLink look="filled">Masuk Sekarang</LoginLink>
        </div>
      </AuthFrame>
    )
  }
  // The mismatch is shown only once both fields have text, whereas the button needs equal entries
  // of at least 8 characters. "sandi-baru" typed twice passes with 10. An error from the server
  // disappears as soon as the next attempt starts.
  return (
    <AuthFrame title="Atur Ulang Sandi">
      <form noValidate onSubmit={submit} className="grid gap-4 px-5 py-8 sm:px-10">
        <AuthHead icon={LockKeyhole} title="Atur Ulang Sandi">
          Silakan masukkan kata sandi baru yang kuat untuk mengamankan akun Anda.
        </AuthHead>
        <PasswordInput
          id="newPasswordInput"
          label="Kata Sandi Baru"
          placeholder="Minimal 8 karakter"
          autoComplete="new-password"
          value={password}
          onChange={({ target }) => setPassword(target.value)}
        />
        <PasswordInput
          id="confirmPasswordInput"
          label="Konfirmasi Sandi"
          placeholder="Ulangi kata sandi"
          autoComplete="new-password"
          value={again}
          onChange={({ target }) => setAgain(target.value)}
          errorText={password && again && password !== again && 'Kata sandi tidak cocok'}
        />
        {!token && (
          <AppAlert variant="destructive">
            Token pemulihan tidak valid.{' '}
            <Link to="/forgot-password" className="underline">
              Minta tautan baru
            </Link>
          </AppAlert>
        )}
        {reset.isError && (
          <AppAlert variant="destructive">
            {errorText(
              reset.error,
              'Tautan pemulihan mungkin sudah kedaluwarsa atau tidak valid. Silakan ajukan permintaan baru.',
            )}
          </AppAlert>
        )}
        <AppButton
          variant="auth"
          type="submit"
          disabled={!token || password.length < 8 || again !== password}
          isLoading={reset.isPending}
        >
          Perbarui Kata Sandi
        </AppButton>
        <LoginLink>Batalkan & Kembali ke Login</LoginLink>
      </form>
    </AuthFrame>
  )
}
