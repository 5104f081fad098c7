import toast from 'react-hot-toast'
import { create } from 'zustand'

import { authApiModule } from './authApi'
import { errorText, isRefusal } from './request'
import { getServerOrigin } from './server'
import { BACKUP, readImpersonationBackup, useAuthStore, type SessionUser } from './session'
import { readSessionKey, rememberMeStorage, SUPPORT } from './storage'

/** The session from before the platform's support entered a school. */
type SupportSessionRecord = {
  state: { user: SessionUser | null; token: string | null; refreshToken?: string | null; tenantId?: string | null }
  /** The one that has issued the token. No other is ever sent it. */
  server?: string
}

/** Whose link was followed is being asked. Until then nobody is led on, least of all the one signed in before. */
export const useIsEntering = create(() => false)

export const isSupportSession = () => localStorage.getItem(SUPPORT) !== null

/**
 * Takes a login token out of the address, before the router looks at it: nobody finds it in the history,
 * and no redirect loses it. Signs in with it once the server has said whose it is; a refused link changes nothing.
 */
export async function enterByAddress() {
  const query = new URLSearchParams(location.search)
  const quick = query.get('quick_login_token') || query.get('quick_token')
  const support = query.get('support_token')
  const token = quick || support
  if (!token) return
  // The bare address may be that of the platform's front page. The login leads on, to one's own first page.
  history.replaceState(null, '', location.pathname === '/' ? '/login' : location.pathname)
  const id = toast.loading('Memeriksa tautan masuk...')
  useIsEntering.setState(true)
  try {
    const { data: user } = await authApiModule.getCurrentUser(token)
    if (!quick) keepSupportSession()
    useAuthStore.getState().enter({ user, token }, quick ? undefined : 'visit')
    toast.success(
      quick
        ? 'Quick Login WhatsApp berhasil! Selamat datang di Kelvora.'
        : 'Bypass login berhasil! Masuk ke Mode Asisten.',
      { id },
    )
  } catch (error) {
    const expired = 'Tautan masuk tidak berlaku lagi. Silakan login.'
    toast.error(isRefusal(error) ? expired : errorText(error, expired), { id })
  } finally {
    useIsEntering.setState(false)
  }
}

/** The first session of a chain of visits is the way home. One that has run out has left its way to nobody. */
export function keepSupportSession() {
  const record = readSessionKey('auth-storage')
  const borrower = readImpersonationBackup()
  rememberMeStorage.removeItem(BACKUP)
  if (!record || !readSessionKey('access_token')) return localStorage.removeItem(SUPPORT)
  if (isSupportSession()) return
  const session = JSON.parse(record) as SupportSessionRecord
  session.state.refreshToken = readSessionKey('refresh_token')
  // Whoever is somebody else just now returns as themselves.
  if (borrower) {
    const { user, token, refreshToken, tenantId } = borrower
    session.state = { ...session.state, user, token, refreshToken, tenantId }
  }
  localStorage.setItem(SUPPORT, JSON.stringify({ ...session, server: getServerOrigin() }))
}

function readSupportSession(): Partial<SupportSessionRecord['state']> {
  try {
    const { server, state } = JSON.parse(localStorage.getItem(SUPPORT)!) as SupportSessionRecord
    return server === getServerOrigin() ? state : {}
  } catch {
    return {}
  }
}

/** Leaves the school and returns to the support agent's own session. */
export function restoreSupportSession() {
  if (!isSupportSession()) return
  const { user, token, refreshToken } = readSupportSession()
  localStorage.removeItem(SUPPORT)
  if (!user || !token) {
    useAuthStore.getState().logout()
    return location.assign('/login')
  }
  useAuthStore.getState().enter({ user, token, refreshToken })
  toast.success('Kembali ke Sesi Support Utama!')
  setTimeout(() => location.assign('/tenants'), 800)
}
