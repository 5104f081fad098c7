/*
 * Sends the account requests (signing in, passwords, a new school, the first bundle, acting as
 * another) and one about class attendance, each as a single `apiRequest` whose promise goes
 * straight to the caller. Nothing is kept here: tokens and users that come back are the caller's
 * to store. Files travel as a form that `form` builds, other data as a plain record.
 */
import { apiRequest } from './request'
import type { SessionUser } from './session'
import type { Tokens } from './storage'

type Opened = Tokens & { user: SessionUser }
type Impersonation = Opened & { impersonator?: { id: string; name: string; email: string; role: string } }
type BundleOptions = { cloneMode?: boolean; targetSubdomain?: string; targetName?: string }

/**
 * Fields that are undefined or empty are left out, so the server sees no such field rather than an
 * empty one.
 */
function form(file: File, fields: Record<string, string | undefined> = {}) {
  const data = new FormData()
  data.append('file', file)
  for (const [name, value] of Object.entries(fields)) if (value) data.append(name, value)
  return data
}

/** Signing in, passwords, and acting as somebody else. */
export const authApiModule = {
  /** `email` also takes a NISN, a NIP or an exam user name. */
  login: (email: string, password: string, tenantId?: string, remember?: boolean) =>
    apiRequest<Opened>('post', '/auth/login', {
      data: { email, password, tenant_id: tenantId || undefined, remember_me: remember },
    }),
  /** The signed-in user, or whoever another token belongs to. */
  getCurrentUser: (token?: string) => apiRequest<SessionUser>('get', '/auth/me', { token }),
  // Only fetches the new pair. `renewSession` in client.ts sends its own request to this address,
  // and there the waiting for a turn and the saving are done.
  refreshToken: (refreshToken: string) => apiRequest<Tokens>('post', '/auth/refresh', { data: { refreshToken } }),
  changePassword: (data: Record<string, string>) => apiRequest<null>('post', '/auth/change-password', { data }),
  registerTenant: <T>(data: Record<string, unknown>) => apiRequest<T>('post', '/auth/register-tenant', { data }),
  requestPasswordReset: (email: string) =>
    apiRequest<null>('post', '/auth/request-password-reset', { data: { email } }),
  confirmPasswordReset: (token: string, newPassword: string) =>
    apiRequest<null>('post', '/auth/confirm-password-reset', { data: { token, new_password: newPassword } }),
  resendVerification: (email: string) => apiRequest<null>('post', '/auth/resend-verification', { data: { email } }),
  // Three minutes, in place of the half hour that client.ts gives a form by default.
  inspectInitialBundle: <T>(file: File) =>
    apiRequest<T>('post', '/auth/inspect-initial-bundle', { data: form(file), timeout: 180_000 }),
  // `cloneMode` is sent as the text 'true' or not at all, since a form carries text. A
  // `targetSubdomain` of ' SMA1 ' arrives as 'sma1', and one of blanks alone is trimmed to nothing
  // and dropped by `form`. The limit is ten minutes.
  restoreInitialBundle: <T>(file: File, { cloneMode, targetSubdomain, targetName }: BundleOptions = {}) =>
    apiRequest<T>('post', '/auth/restore-initial-bundle', {
      data: form(file, {
        cloneMode: cloneMode ? 'true' : undefined,
        targetSubdomain: targetSubdomain?.trim().toLowerCase(),
        targetName: targetName?.trim(),
      }),
      timeout: 600_000,
    }),
  // Brings back tokens and a user without touching the present session; switching over to them is
  // left to the caller.
  impersonateGuru: (guruId: string) =>
    apiRequest<Impersonation>('post', '/auth/impersonate-guru', { data: { guruId } }),
  impersonateSiswa: (siswaId: string) =>
    apiRequest<Impersonation>('post', '/auth/impersonate-siswa', { data: { siswaId } }),
}

type ClassOfficer = { active: boolean; managed_kelas_ids: string[]; managed_kelas_names: string[] }

/** Whether the signed-in student keeps the class's attendance, and for which classes. */
export const getMyPetugasStatus = () => apiRequest<ClassOfficer>('get', '/attendance/petugas-kelas/me')
