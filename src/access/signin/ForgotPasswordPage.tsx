/*
 * Takes an email address, checks its form locally and asks the server for a recovery link. The
 * mutation decides which face is shown: once it succeeds, the form gives way to a confirmation in
 * the server's words or in a default text. Until then, local and server complaints share one
 * alert.
 */
import { useMutation } from '@tanstack/react-query'
import { KeyRound, Mail, MailCheck } from 'lucide-react'
import { useState, type FormEvent } from 'react'
import { z } from 'zod'

import { authApiModule } from '@/core/authApi'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { AuthFrame } from './AuthFrame'
import { AuthHead } from './AuthHead'
import { LoginLink } from './LoginLink'

/** Asks for a link with which a forgotten password is replaced. */
export default function ForgotPasswordPage() {
  const [email, setEmail] = useState('')
  // Set only on submit, so nobody is told of a wrong format while still typing; the message also
  // stays until the next submit.
  const [isWrong, setWrong] = useState(false)
  const request = useMutation({ mutationFn: authApiModule.requestPasswordReset })

  function submit(event: FormEvent) {
    event.preventDefault()
    // The form has `noValidate`, so this is the check that counts. `nama@sekolah` is refused here
    // for want of a domain ending, though a browser would accept it.
    const isEmail = z.email().safeParse(email).success
    setWrong(!isEmail)
    if (isEmail) request.mutate(email)
    else request.reset()
  }

  // The format comes first, since no request was sent for the current entry in that case.
  const error = isWrong
    ? 'Format email tidak valid'
    : request.isError &&
      errorText(
        request.error,
        'Kami tidak dapat memproses permintaan Anda saat ini. Silakan periksa kembali email Anda.',
      )
  return (
    <AuthFrame title="Lupa Kata Sandi">
      {request.isSuccess ? (
        <div className="grid gap-6 px-5 py-8 sm:px-10">
          <AuthHead icon={MailCheck} tone="success" title="Tautan Terkirim!">
            {request.data.message ||
              'Tautan pemulihan telah dikirim. Silakan periksa kotak masuk atau folder spam email Anda.'}
          </AuthHead>
          <LoginLink look="outline">Kembali ke Login</LoginLink>
        </div>
      ) : (
        <form noValidate onSubmit={submit} className="grid gap-4 px-5 py-8 sm:px-10">
          <AuthHead icon={KeyRound} title="Lupa Kata Sandi?">
            Jangan khawatir, masukkan email Anda dan kami akan mengirimkan instruksi pemulihan.
          </AuthHead>
          <AppInput
            id="forgotEmail"
            type="email"
            label="Email Terdaftar"
            leftIcon={Mail}
            placeholder="nama@sekolah.sch.id"
            autoComplete="email"
            value={email}
            onChange={({ target }) => setEmail(target.value)}
          />
          {error && <AppAlert variant="destructive">{error}</AppAlert>}
          <AppButton variant="auth" type="submit" disabled={!email} isLoading={request.isPending}>
            Kirim Tautan Pemulihan
          </AppButton>
          <LoginLink>Kembali ke Login</LoginLink>
        </form>
      )}
    </AuthFrame>
  )
}
