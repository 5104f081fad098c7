/*
 * Shows the login form and sends on anyone who is already signed in. A valid submit passes the
 * credentials to the login write, and the data of its answer goes to signIn in the session store.
 * Nothing in the submit handler navigates: leaving the page depends on the store having a user,
 * which makes the next render return the redirect.
 */
import { GraduationCap } from 'lucide-react'
import { useForm } from 'react-hook-form'
import { Navigate, useLocation } from 'react-router'

import { useWrite } from '@/core/cache'
import { errorText } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { dayText } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { PasswordField, TextField } from '@/ui/form/Field'

import { accessApi } from './api'

export default function LoginPage() {
  const { user, signIn } = useAuthStore()
  const { state } = useLocation()
  // The empty key list means that logging in names no cached data as changed.
  const login = useWrite(accessApi.login, [])
  const form = useForm({ defaultValues: { email: '', password: '' } })
  // handleSubmit calls this only when the fields pass their checks; the form is noValidate, so the
  // browser's own messages do not get in first.
  const submit = form.handleSubmit((credentials) =>
    login.mutate(credentials, { onSuccess: ({ data }) => signIn(data) }),
  )
  // This has to stay below the hooks, because React needs the same hooks on every render. Without
  // a `from` in the location state the target is '/'; `replace` keeps the login page out of the
  // history, so Back does not lead to it.
  if (user) return <Navigate to={state?.from ?? '/'} replace />
  return (
    <main className="min-h-dvh max-sm:bg-surface">
      <title>Masuk · Kelvora</title>
      <header className="bg-bar px-5 pt-10 pb-6 on-bar sm:h-72 sm:pt-20">
        <div className="mx-auto flex max-w-md items-center gap-4">
          <span className="grid size-13 place-items-center rounded-lg bg-white text-bar">
            <GraduationCap className="size-8" aria-hidden />
          </span>
          <div>
            <p className="text-xl font-semibold">Kelvora</p>
            <p className="text-base">{dayText()}</p>
          </div>
        </div>
      </header>
      <form
        noValidate
        onSubmit={submit}
        className="mx-auto grid max-w-md gap-4 bg-surface px-5 py-6 sm:-mt-28 sm:rounded-xl sm:border sm:px-10 sm:py-8 sm:shadow-card"
      >
        <h1 className="text-xl font-semibold">Masuk ke sekolah Anda</h1>
        {login.error && (
          <AppAlert variant="destructive">{errorText(login.error, 'Login gagal. Silakan coba lagi.')}</AppAlert>
        )}
        <TextField
          form={form}
          name="email"
          label="Email atau NISN/NIP"
          required="Email atau NISN/NIP wajib diisi"
          autoComplete="username"
        />
        <PasswordField
          form={form}
          name="password"
          label="Kata Sandi"
          required="Kata sandi wajib diisi"
          autoComplete="current-password"
        />
        <AppButton type="submit" isLoading={login.isPending}>
          Masuk
        </AppButton>
      </form>
    </main>
  )
}
