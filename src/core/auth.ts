import { useEffect, useMemo } from 'react'

import { decodeTokenClaims } from './client'
import { logger } from './logger'
import { useAuthStore, type SessionUser } from './session'
import { readSessionKey } from './storage'

/** Each domain adds its entry in its own `capabilities.ts`: the codes that screens ask for. */
export interface Capabilities {}

export type Capability = Capabilities[keyof Capabilities]

const STUDENT_RIGHTS: Capability[] = ['cbt.exam.take', 'core.auth.logout']

/** The platform's own administrator, who belongs to no school. */
export const isPlatformSuperAdmin = (role?: string, tenantId?: string | null) =>
  role === 'SUPERADMIN' && ['', 'system'].includes((tenantId ?? '').trim().toLowerCase())

/** Rights come as a list, as the text of a JSON list, or as codes with commas between. */
export function readPermissions(value: unknown): string[] {
  if (!value) return []
  if (typeof value !== 'string') return Array.isArray(value) ? value.map(String) : []
  try {
    const parsed: unknown = JSON.parse(value)
    return Array.isArray(parsed) ? parsed.map(String) : []
  } catch {
    return value
      .split(',')
      .map((code) => code.trim())
      .filter(Boolean)
  }
}

const isListed = (user: SessionUser, code: Capability) =>
  !!user.capabilities?.includes(code) || readPermissions(user.permissions || user.role.permissions).includes(code)

/** What may be opened. The server decides again. */
export function userHasCapability(user: SessionUser | null | undefined, code: Capability) {
  if (!user) return false
  const role = user.role.name
  if (role === 'ADMIN' || role === 'SUPERADMIN') return true
  if (role === 'SISWA' && STUDENT_RIGHTS.includes(code)) return true
  return isListed(user, code)
}

/** Rights that an administrator does not have by office alone. */
const userCan = (user: SessionUser | null | undefined, code: Capability) =>
  !!user && (isPlatformSuperAdmin(user.role.name, user.tenant_id) || isListed(user, code))

function isTokenValid() {
  const token = readSessionKey('access_token')
  return !!token && (decodeTokenClaims(token)?.exp ?? 0) > Date.now() / 1000
}

/** Questions about the signed-in user. */
export function rightsOf(user: SessionUser | null) {
  const role = user?.role.name ?? ''
  const can = (code: Capability) => userCan(user, code)
  const isSuperAdmin = isPlatformSuperAdmin(role, user?.tenant_id)
  const isPlatformFinanceUser = role === 'PLATFORM_FINANCE'
  const isPlatformSupportUser = role === 'PLATFORM_SUPPORT'
  const isPlatformInfrastructureUser = role === 'PLATFORM_INFRASTRUCTURE'
  return {
    can,
    canAny: (codes: readonly Capability[]) => codes.some(can),
    hasRole: (word: string) => role === word,
    hasPermission: (words: string[]) => words.includes(role),
    hasPermissionCode: (codes: readonly Capability[]) =>
      codes.some((code) => readPermissions(user?.role.permissions).includes(code)),
    isAdmin: role === 'ADMIN' || isSuperAdmin,
    isSuperAdmin,
    isPlatformFinanceUser,
    isPlatformSupportUser,
    isPlatformInfrastructureUser,
    isPlatformStaff: isSuperAdmin || isPlatformFinanceUser || isPlatformSupportUser || isPlatformInfrastructureUser,
  }
}

// One for the page: many screens ask at once, and a teacher may really have no rights yet.
let reloadedAt = -Infinity

/** A record from before the last update of the application may lack what screens ask for. */
function completeUser(user: SessionUser | null) {
  const isIncomplete = !user || (['GURU', 'SISWA'].includes(user.role.name) && !user.capabilities?.length)
  if (!isIncomplete || !readSessionKey('access_token') || Date.now() - reloadedAt < 5000) return
  reloadedAt = user ? Infinity : Date.now()
  useAuthStore
    .getState()
    .loadUser()
    .catch((error: unknown) => logger.error('Failed to load user on initialization:', error))
}

/** Whether something may be shown to the signed-in user. */
export const useCan = (code: Capability) => useAuthStore(({ user }) => userHasCapability(user, code))

/** Who is signed in, and what they may do. */
export function useAuth() {
  const session = useAuthStore()
  const { user, loginAction, refresh, loadUser } = session
  useEffect(() => completeUser(user), [user])
  const rights = useMemo(() => rightsOf(user), [user])
  return {
    ...session,
    ...rights,
    login: (email: string, password: string) => loginAction(email, password),
    refreshAccessToken: refresh,
    reloadUser: loadUser,
    getCurrentTenantId: () => session.tenantId,
    isTokenValid,
  }
}

/** The school that the session works in. */
export const useCurrentTenant = () => ({ tenantId: useAuthStore((session) => session.tenantId) ?? '' })
