/*
 * Tells a newly registered user to confirm the e-mail address, lists the steps that follow, and
 * can send the link again. The address arrives in the router's location state rather than in the
 * URL. With it, the resend button calls the API and a toast reports the result; without it, the
 * text falls back to a general phrase and the button leads to `/verify-email` instead.
 */
import { useMutation } from '@tanstack/react-query'
import { MailCheck, ShieldCheck } from 'lucide-react'
import toast from 'react-hot-toast'
import { Link, useLocation, useNavigate } from 'react-router'

import { errorText } from '@/core/request'

import { signinApi } from './api'
import { AuthFrame } from './AuthFrame'
import { AuthHead } from './AuthHead'
import { LoginLink } from './LoginLink'

/**
 * Pairs of heading and explanation. The numbers shown come from the order here, and the heading
 * doubles as the React key, so it must stay unique.
 */
const steps = [
  ['Cari Email dari Kelvora', "Cek folder Inbox atau Spam untuk pengirim 'Kelvora Support'."],
  ['Klik Tombol Verifikasi', 'Tautan unik ini akan mengaktifkan kredensial akses Anda.'],
  ['Mulai Kelola Sekolah', 'Sistem akan mengarahkan Anda ke dashboard operasional.'],
]

/**
 * Shared by a link and a button, so that the two look alike in their row.
 */
const link = 'flex min-h-control items-center text-work-ink'

/** After a registration: the account waits until its e-mail address is confirmed. */
export default function CheckEmail() {
  // The state is null when the page is opened directly by its URL. The cast is not checked at run
  // time, so whoever navigates here must pass `email` under this name.
  const { state } = useLocation() as { state: { email?: string } | null }
  const email = state?.email
  const navigate = useNavigate()
  // The address is passed in at the click, so `mutate` is reached only when there is one. The
  // button is disabled while a request runs, which prevents a second one.
  const resend = useMutation({
    mutationFn: (to: string) => signinApi.resendVerification('email', to),
    onSuccess: () => toast.success('Tautan baru telah dikirim.'),
    onError: (error) => toast.error(errorText(error, 'Tautan gagal dikirim ulang.')),
  })
  return (
    <AuthFrame title="Cek Email Anda">
      <div className="grid gap-6 px-5 py-8 transition duration-dialog sm:px-10 starting:translate-y-4 starting:opacity-0">
        <AuthHead icon={MailCheck} title="Cek Email Anda">
          Kami telah mengirimkan tautan verifikasi resmi ke
          <strong className="block font-semibold break-all text-ink">{email || 'alamat email Anda'}</strong>
        </AuthHead>
        <ol className="grid gap-3">
          {steps.map(([title, line], i) => (
            <li key={title} className="flex gap-3">
              <span className="grid size-6 shrink-0 place-items-center rounded-full bg-work-soft text-sm font-semibold text-work-ink">
                {i + 1}
              </span>
              <div>
                <p className="font-medium">{title}</p>
                <p className="text-sm text-muted">{line}</p>
              </div>
            </li>
          ))}
        </ol>
        <LoginLink look="filled">Ke Halaman Login</LoginLink>
        <div className="flex justify-between text-base">
          <Link to="/" className={link}>
            Beranda
          </Link>
          <button
            type="button"
            className={link}
            disabled={resend.isPending}
            onClick={() => (email ? resend.mutate(email) : void navigate('/verify-email'))}
          >
            Kirim Ulang Email
          </button>
        </div>
      </div>
      <p className="flex items-center justify-center gap-2 border-t bg-sunken px-5 py-3 text-sm text-muted">
        <ShieldCheck className="size-4" aria-hidden /> Protokol Keamanan Aktif
      </p>
    </AuthFrame>
  )
}
