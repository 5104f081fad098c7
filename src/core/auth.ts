import { useEffect, useMemo } from 'react'

import { decodeTokenClaims } from './client'
import { logger } from './logger'
import { rightsOf, userHasCapability } from './permissions'
import { useAuthStore, type SessionUser } from './session'
import { readSessionKey } from './storage'

/** Each domain adds its entry in its own `capabilities.ts`: the codes that screens ask for. */
export interface Capabilities {}

export type Capability = Capabilities[keyof Capabilities]

export { isPlatformSuperAdmin, readPermissions, rightsOf, userHasCapability } from './permissions'

function isTokenValid() {
  const token = readSessionKey('access_token')
  return !!token && (decodeTokenClaims(token)?.exp ?? 0) > Date.now() / 1000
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
