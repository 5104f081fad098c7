import { GraduationCap, Server } from 'lucide-react'
import { lazy, Suspense, useEffect, useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'
import { Link, Navigate, useLocation, useNavigate } from 'react-router'

import { errorText } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { dayText } from '@/core/time'
import { homePath } from '@/navigation/home/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { PasswordInput } from '@/ui/controls/PasswordInput'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { readExamCard } from './examCard'
import { useSchoolOfPage } from './useSchoolOfPage'

const SchoolServerConnectDialog = lazy(() => import('./SchoolServerConnectDialog'))

/** The entrance for everybody: by e-mail, student or staff number, or with the address of an exam card. */
export default function LoginPage() {
  const { user, isAuthenticated, isLoading, loginAction } = useAuthStore()
  const { state } = useLocation() as { state: { from?: string } | null }
  const school = useSchoolOfPage()
  const [error, setError] = useState('')
  const [remember, setRemember] = useState(true)
  const [choosesServer, chooseServer] = useState(false)
  const [typed, type] = useState({ email: '', password: '' })
  const [isChecked, check] = useState(false)
  const examLogin = useExamLogin((card, message) => {
    type({ email: card.identifier, password: card.secret })
    setError(message)
  })

  if (isAuthenticated && user) return <Navigate to={examLogin.home ?? state?.from ?? homePath(user)} replace />
  const missing = {
    email: isChecked && !typed.email.trim() && 'Email atau NISN/NIP wajib diisi',
    password: isChecked && !typed.password && 'Kata sandi wajib diisi',
  }
  async function submit(event: FormEvent) {
    event.preventDefault()
    check(true)
    setError('')
    const email = typed.email.trim()
    if (!email || !typed.password) return
    await loginAction(email, typed.password, undefined, remember).catch((reason: unknown) =>
      setError(errorText(reason, 'Login gagal. Silakan coba lagi.')),
    )
  }
  return (
    <main className="min-h-dvh max-sm:bg-surface">
      <title>Masuk · Kelvora</title>
      <header className="bg-bar px-5 pt-10 pb-6 on-bar sm:h-72 sm:pt-20">
        <div className="mx-auto flex max-w-md items-center gap-4">
          <span className="grid size-13 shrink-0 place-items-center overflow-hidden rounded-lg bg-white text-bar">
            {school.logo ? (
              <img src={school.logo} alt="" className="size-11 object-contain" />
            ) : (
              <GraduationCap className="size-8" aria-hidden />
            )}
          </span>
          <div>
            <p className="text-xl font-semibold">{school.name}</p>
            <p className="text-base">{dayText()}</p>
          </div>
        </div>
      </header>
      <div className="mx-auto max-w-md bg-surface px-5 py-6 sm:-mt-28 sm:rounded-xl sm:border sm:px-10 sm:py-8 sm:shadow-card">
        {examLogin.status ? (
          <LoadingIndicator text={examLogin.status} size="lg" className="min-h-72" />
        ) : (
          <form noValidate onSubmit={(event) => void submit(event)} className="grid gap-4">
            <h1 className="text-xl font-semibold">Masuk ke sekolah Anda</h1>
            {error && <AppAlert variant="destructive">{error}</AppAlert>}
            <AppInput
              label="Email atau NISN/NIP"
              value={typed.email}
              onChange={({ target }) => type({ ...typed, email: target.value })}
              errorText={missing.email}
              autoComplete="username"
              autoCapitalize="none"
            />
            <PasswordInput
              label="Kata Sandi"
              value={typed.password}
              onChange={({ target }) => type({ ...typed, password: target.value })}
              errorText={missing.password}
              autoComplete="current-password"
            />
            <div className="flex flex-wrap items-center justify-between gap-x-4">
              <Checkbox label="Ingat saya" checked={remember} onCheckedChange={setRemember} />
              <Link to="/forgot-password" className="flex min-h-control items-center text-base text-work-ink">
                Lupa kata sandi?
              </Link>
            </div>
            <AppButton type="submit" isLoading={isLoading}>
              Masuk
            </AppButton>
          </form>
        )}
        <footer className="mt-4 flex flex-wrap items-center justify-between gap-x-4 border-t pt-2 text-sm">
          <AppButton variant="ghost" size="sm" className="-ml-2.5" onClick={() => chooseServer(true)}>
            <Server aria-hidden /> Server sekolah
          </AppButton>
          <Link to="/register-tenant" className="flex min-h-control items-center text-work-ink">
            Daftarkan sekolah
          </Link>
        </footer>
      </div>
      {choosesServer && (
        <Suspense>
          <SchoolServerConnectDialog isOpen onClose={() => chooseServer(false)} />
        </Suspense>
      )}
    </main>
  )
}

/** Signs in whoever came by the address of an exam card. */
function useExamLogin(onFailure: (card: { identifier: string; secret: string }, message: string) => void) {
  const navigate = useNavigate()
  const { pathname, search } = useLocation()
  const [card] = useState(() => readExamCard(search))
  const [isRunning, setRunning] = useState(!!card)
  useEffect(() => {
    if (!card) return
    // The PIN stays neither in the address nor in the history, whether it is right or not.
    void navigate(pathname, { replace: true })
    const { identifier, secret } = card
    const start = setTimeout(() => {
      useAuthStore
        .getState()
        .loginAction(identifier, secret)
        .then(
          () => toast.success(`Quick Login Peserta ${identifier} Berhasil! Mengalihkan...`, { id: 'cbt-quick-login' }),
          (error: unknown) => {
            const message = errorText(error, 'Quick Login gagal. Periksa Username / PIN kartu ujian.')
            console.error('[LoginPage] CBT Quick Login Error:', message)
            toast.error(message, { id: 'cbt-quick-login' })
            setRunning(false)
            onFailure(card, message)
          },
        )
    }, 120)
    return () => clearTimeout(start)
    // oxlint-disable-next-line react/exhaustive-deps -- once, for the address that the page was opened with
  }, [card])
  return {
    status: isRunning && card ? `Memverifikasi Quick Login Peserta (${card.identifier})...` : '',
    home: isRunning ? '/dashboard?tab=cbt' : undefined,
  }
}
