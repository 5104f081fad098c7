/*
 * Gathers the ways into the app on one page and sends whoever is signed in onward. Form, scanned
 * card and demo role share the `typed` fields and one error text, so a failed card leaves its data
 * in the form for correction. Each redraw first decides whether to redirect; failing that, it
 * shows a wait, the demo roles or the form, in that order. Dialogs stand outside this choice and
 * remain open whichever face is shown.
 */
import { lazy, Suspense, useState, type FormEvent } from 'react'
import { Link, Navigate, useLocation } from 'react-router'

import { useIsEntering } from '@/core/addressLogin'
import { errorText } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { PasswordInput } from '@/ui/controls/PasswordInput'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { AuthFrame } from './AuthFrame'
import { LoginAside } from './LoginAside'
import { useCardLogin } from './useCardLogin'
import { useDemoProfiles } from './useDemoProfiles'
import { useSchoolOfPage } from './useSchoolOfPage'

/**
 * Loaded on demand, so the form itself does not wait for the scanner, the demo roles or the server
 * dialog.
 */
const GoHome = lazy(() => import('./GoHome'))
const DemoLauncher = lazy(() => import('./DemoLauncher'))
const LoginQrScannerModal = lazy(() => import('./LoginQrScannerModal'))
const SchoolServerConnectDialog = lazy(() => import('./SchoolServerConnectDialog'))

/** The entrance for everybody: by e-mail, student or staff number, by card, or as one of a demo school's roles. */
export default function LoginPage() {
  const { user, isAuthenticated, isLoading, loginAction } = useAuthStore()
  // Left by whoever redirected here: `from` is the page wanted, `of` the id of the user who was
  // working there. It is null on a direct visit.
  const { state } = useLocation() as { state: { from?: string; of?: string } | null }
  const isEntering = useIsEntering()
  const school = useSchoolOfPage()
  const demoProfiles = useDemoProfiles()
  const [error, setError] = useState('')
  const [remember, setRemember] = useState(true)
  const [dialog, open] = useState<'scanner' | 'server'>()
  // The scanner stays, closed, until its tone has sounded.
  const [hasScanner, bringScanner] = useState(false)
  // Setting state while drawing makes React draw again at once. The guard lets this happen a
  // single time; without it the page would redraw without end. The flag is never lowered, so
  // closing only changes `isOpen`.
  if (dialog === 'scanner' && !hasScanner) bringScanner(true)
  // Undefined until somebody chooses. Until then the demo roles show if there are any and both
  // fields are empty, so a refused card, which fills the fields, brings up the form by itself.
  const [face, turn] = useState<'form' | 'demo'>()
  const [typed, type] = useState({ email: '', password: '' })
  const [isChecked, check] = useState(false)
  // Runs for a card that failed: its identifier and secret go into the form, with the message
  // above them.
  const cardLogin = useCardLogin(({ identifier, secret }, message) => {
    type({ email: identifier, password: secret })
    setError(message)
  })

  // An open session is not enough to move on. While a card or a sign-in link is still being
  // settled, that session may belong to the person before, and redirecting would open their
  // account.
  if (isAuthenticated && user && !cardLogin.isUnsettled && !isEntering) {
    // Where somebody else was working is no place for the next person at the computer.
    const wanted = cardLogin.home ?? (!state?.of || state.of === user.id ? state?.from : undefined)
    // A page set by the card goes first. Otherwise, with `from` as `/users` and `of` as `u1`, user
    // `u1` returns to `/users`, while `u2` gets no wanted page and goes home. `replace` keeps the
    // login page out of the back history.
    return wanted ? <Navigate to={wanted} replace /> : <GoHome user={user} />
  }

  async function submit(event: FormEvent) {
    event.preventDefault()
    // From the first submit on, missing fields are marked as they change: the text vanishes once a
    // field is filled and returns if it is emptied.
    check(true)
    setError('')
    // Only the identifier is trimmed. Blanks can belong to a password, so it is sent exactly as
    // typed.
    const email = typed.email.trim()
    if (!email || !typed.password) return
    // `giveUp` runs only after success, so a card tried earlier has no more say once the form has
    // worked. The second handler sees only a rejection of `loginAction`.
    await loginAction(email, typed.password, undefined, remember).then(cardLogin.giveUp, (reason: unknown) =>
      setError(errorText(reason, 'Login gagal. Silakan coba lagi.')),
    )
  }

  // Turns to the form first, so that a scan started from the demo roles does not fall back to
  // them. A code with just a number, such as `0081117340`, fills the field and waits for the
  // password; one with a secret starts the sign-in at once.
  function takeCard(identifier: string, secret = '') {
    turn('form')
    type({ email: identifier, password: secret })
    setError('')
    if (secret) cardLogin.start({ identifier, secret })
  }

  // Each entry is either a message or false, and false leaves the field unmarked. An identifier of
  // blanks counts as missing, as it does in `submit`.
  const missing = {
    email: isChecked && !typed.email.trim() && 'Email atau NISN/NIP wajib diisi',
    password: isChecked && !typed.password && 'Kata sandi wajib diisi',
  }
  // The card's own progress text comes before that of a sign-in link; if neither is under way the
  // value is empty or false, and no wait is shown.
  const waiting = cardLogin.text || (isEntering && 'Memeriksa tautan masuk...')
  // Nobody who has begun to type is taken away from the form.
  const showsDemo = demoProfiles && (face ? face === 'demo' : !typed.email && !typed.password)
  return (
    <AuthFrame title="Masuk" name={school.name} logo={school.logo} className="max-w-4xl">
      {waiting ? (
        <LoadingIndicator text={waiting} size="lg" className="min-h-80 p-6 text-center text-base" />
      ) : showsDemo ? (
        <Suspense fallback={<LoadingIndicator size="lg" className="min-h-80" />}>
          <DemoLauncher
            profiles={demoProfiles}
            error={error}
            onError={setError}
            onToggleManualLogin={() => turn('form')}
            onOpenScanner={() => open('scanner')}
          />
        </Suspense>
      ) : (
        <div className="flex grow flex-col sm:grid sm:grid-cols-[1fr_22rem]">
          <form
            noValidate
            onSubmit={(event) => void submit(event)}
            className="grid content-start gap-4 px-5 py-6 sm:px-10 sm:py-8"
          >
            <h1 className="text-xl font-semibold">Masuk</h1>
            {error && (
              <AppAlert variant="destructive">
                {error}
                {/verifikasi/i.test(error) && (
                  <Link to="/verify-email" className="ml-1 underline">
                    Kirim ulang tautan
                  </Link>
                )}
              </AppAlert>
            )}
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
              <Link to="/forgot-password" className="flex min-h-control items-center text-work-ink">
                Lupa kata sandi?
              </Link>
            </div>
            <AppButton type="submit" isLoading={isLoading}>
              Masuk
            </AppButton>
          </form>
          <LoginAside
            school={school}
            onScan={() => open('scanner')}
            onChangeServer={() => open('server')}
            onDemo={demoProfiles && (() => turn('demo'))}
          />
        </div>
      )}
      <Suspense>
        {dialog === 'server' && <SchoolServerConnectDialog onClose={() => open(undefined)} />}
        {hasScanner && (
          <LoginQrScannerModal
            isOpen={dialog === 'scanner'}
            onClose={() => open(undefined)}
            onScanSuccess={(identifier, { password }) => takeCard(identifier, password)}
          />
        )}
      </Suspense>
    </AuthFrame>
  )
}
