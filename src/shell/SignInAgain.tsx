/*
 * Covers the page with a sign-in dialog when the session has lapsed while a user is still known.
 * The auth store decides when: `isLapsed` together with `user` mounts the cover, and once either
 * is gone it unmounts. Nothing navigates or reloads on a successful sign-in, so the components
 * underneath keep their state. Leaving through the dialog logs out instead.
 */
import { useState, type FormEvent } from 'react'

import { cache } from '@/core/cache'
import { errorText } from '@/core/request'
import { useAuthStore, type SessionUser } from '@/core/session'
import { isRemembered } from '@/core/storage'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { PasswordInput } from '@/ui/controls/PasswordInput'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'

/** The session has ended over something unsaved: the page waits, covered, until its owner has signed in again. */
export function SignInAgain() {
  const { user, isLapsed } = useAuthStore()
  if (!user || !isLapsed) return null
  return <Cover user={user} />
}

/** Above every dialog that the page may have open. */
const TOP = 90_000

/**
 * A component of its own, so that the fields start afresh with each lapse and no password outlives
 * the cover.
 */
function Cover({ user }: { user: SessionUser }) {
  const { isLoading, loginAction, logout } = useAuthStore()
  // Only a starting value: the field stays editable, and an account without an e-mail address
  // starts with it empty.
  const [name, setName] = useState(user.email ?? '')
  const [password, setPassword] = useState('')
  const [error, setError] = useState('')

  async function submit(event: FormEvent) {
    // The browser's own submit would load the page anew and lose the unsaved work beneath.
    event.preventDefault()
    setError('')
    try {
      // The name is trimmed, the password passed on exactly as typed. The earlier choice of being
      // remembered is carried over, since this form does not ask for it.
      await loginAction(name.trim(), password, undefined, isRemembered())
      // What was asked for in the meantime has been refused.
      void cache.invalidateQueries()
    } catch (reason) {
      // The cover stays and both fields keep their text, so that a typing error can be corrected.
      setError(errorText(reason, 'Login gagal. Silakan coba lagi.'))
    }
  }

  return (
    <>
      <div className="fixed inset-0 bg-canvas" style={{ zIndex: TOP }} />
      <Modal title="Sesi login Anda telah berakhir" size="sm" zIndex={TOP} disableClose onClose={logout}>
        <form onSubmit={(event) => void submit(event)} className="grid gap-4">
          <p className="text-base text-muted">
            Masuk lagi sebagai <b className="text-ink">{user.full_name ?? user.name}</b> untuk melanjutkan. Yang belum
            Anda simpan tetap ada.
          </p>
          {error && <AppAlert variant="destructive">{error}</AppAlert>}
          <AppInput
            label="Email atau NISN/NIP"
            value={name}
            onChange={({ target }) => setName(target.value)}
            autoComplete="username"
            autoCapitalize="none"
          />
          <PasswordInput
            label="Kata Sandi"
            value={password}
            onChange={({ target }) => setPassword(target.value)}
            autoComplete="current-password"
            data-autofocus
          />
          <ModalFooter>
            <AppButton type="button" variant="outline" onClick={logout}>
              Keluar
            </AppButton>
            <AppButton type="submit" isLoading={isLoading} disabled={!name.trim() || !password}>
              Masuk
            </AppButton>
          </ModalFooter>
        </form>
      </Modal>
    </>
  )
}
