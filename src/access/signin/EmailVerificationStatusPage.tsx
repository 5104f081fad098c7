/*
 * Redeems the token from the address once the page opens and shows one of five faces: waiting,
 * unreachable, verified, refused, or a plain request for a new link when no token came. The last
 * two share `Resend`, which keeps its own fields and its own mutation, apart from the verification
 * query. A token in the address is therefore tried first, and the form appears only after a
 * refusal or without one.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { CircleCheck, Mail, MailWarning, MailX, MessageCircle } from 'lucide-react'
import { useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'

import { errorText, isRefusal } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { signinApi, type Channel } from './api'
import { AuthFrame } from './AuthFrame'
import { AuthHead } from './AuthHead'
import { LoginLink } from './LoginLink'

/** Where the verification link leads: tells whether it worked, and else sends another. */
export default function EmailVerificationStatusPage() {
  const [query] = useSearchParams()
  // A blank token trims to an empty string and is treated like a missing one: the query stays
  // disabled, is neither loading nor failed, and the page falls through to the form for a new
  // link.
  const token = query.get('token')?.trim()
  // A link works once, and a page may be drawn twice: the cache asks only the first time.
  const verification = useQuery({
    queryKey: ['registration', 'verify-email', token],
    // The assertion holds because `enabled` keeps this from running without a token.
    queryFn: () => signinApi.verifyEmail(token!),
    enabled: !!token,
    staleTime: Infinity,
  })
  // A refusal is a final answer about the link, so it leads to a new one. Any other error says
  // nothing about the link, so it goes to `Reading` together with the query instead of being
  // called an invalid link.
  const { error } = verification
  const isOutOfReach = error && !isRefusal(error)
  return (
    <AuthFrame title="Verifikasi Email">
      <div className="grid gap-6 px-5 py-8 sm:px-10">
        {verification.isLoading ? (
          <LoadingIndicator text="Memverifikasi email Anda..." size="lg" className="min-h-60" />
        ) : isOutOfReach ? (
          <Reading query={verification} name="Hasil verifikasi" />
        ) : verification.isSuccess ? (
          <>
            <AuthHead icon={CircleCheck} tone="success" title="Email Terverifikasi">
              {verification.data.message || 'Email Anda telah diverifikasi.'} Akun Anda siap digunakan.
            </AuthHead>
            <LoginLink look="filled">Masuk Sekarang</LoginLink>
          </>
        ) : (
          <>
            {verification.isError ? (
              <AuthHead icon={MailX} tone="danger" title="Verifikasi Gagal">
                {errorText(error, 'Tautan verifikasi sudah kedaluwarsa atau tidak valid.')}
              </AuthHead>
            ) : (
              <AuthHead icon={MailWarning} title="Kirim Ulang Verifikasi">
                Minta tautan verifikasi baru untuk akun Anda.
              </AuthHead>
            )}
            <Resend />
            <LoginLink>Kembali ke Login</LoginLink>
          </>
        )}
      </div>
    </AuthFrame>
  )
}

/**
 * Keyed by channel, like the fields in `to`, so one function can check and send either.
 */
const missing = { email: 'Email wajib diisi', whatsapp: 'Nomor WhatsApp wajib diisi' }

function Resend() {
  const navigate = useNavigate()
  const [to, type] = useState({ email: '', whatsapp: '' })
  const [refusal, refuse] = useState('')
  const resend = useMutation({
    // Trims just as the check before it does: a field of blanks counts as missing, and an address
    // with a trailing blank is sent without it.
    mutationFn: (channel: Channel) => signinApi.resendVerification(channel, to[channel].trim()),
    // Email leaves for another page, so the success message in this form is for WhatsApp alone and
    // can name it in fixed words.
    onSuccess: (_, channel) => (channel === 'email' ? navigate('/check-email') : undefined),
  })

  function resendVerificationLink(channel: Channel) {
    // Clears the outcome of the previous attempt first; otherwise an old success message could
    // stand beside a new complaint about an empty field.
    resend.reset()
    const isMissing = !to[channel].trim()
    refuse(isMissing ? missing[channel] : '')
    if (!isMissing) resend.mutate(channel)
  }

  // An empty field takes precedence over a failed request. `resend.variables` holds the channel
  // last tried, so the fallback text names the right one.
  const error =
    refusal || (resend.isError && errorText(resend.error, `Gagal mengirim ulang verifikasi via ${resend.variables}`))
  // Compares the channel too, so only the button that was pressed shows progress.
  const isSending = (channel: Channel) => resend.isPending && resend.variables === channel
  return (
    <div className="grid gap-3">
      {error && <AppAlert variant="destructive">{error}</AppAlert>}
      {resend.isSuccess && <AppAlert variant="success">Tautan baru telah dikirim via WhatsApp.</AppAlert>}
      <AppInput
        type="email"
        label="Email"
        leftIcon={Mail}
        autoComplete="email"
        value={to.email}
        onChange={({ target }) => type({ ...to, email: target.value })}
      />
      <AppButton isLoading={isSending('email')} onClick={() => resendVerificationLink('email')}>
        Kirim ke Email
      </AppButton>
      <AppInput
        type="tel"
        label="Nomor WhatsApp"
        leftIcon={MessageCircle}
        autoComplete="tel"
        value={to.whatsapp}
        onChange={({ target }) => type({ ...to, whatsapp: target.value })}
      />
      <AppButton variant="outline" isLoading={isSending('whatsapp')} onClick={() => resendVerificationLink('whatsapp')}>
        Kirim lewat WhatsApp
      </AppButton>
    </div>
  )
}
