import { useMemo } from 'react'

import { rightsOf, type Capability } from './auth'
import { roleFlagsOf, type RoleFlags } from './roles'
import { useAuthStore } from './session'

/** What the signed-in person does at the school, and what they may do. */
export function useRoleFlags() {
  const user = useAuthStore((session) => session.user)
  const isAuthenticated = useAuthStore((session) => session.isAuthenticated)
  return useMemo(() => {
    const { can, canAny, isAdmin } = rightsOf(user)
    const caps = user?.capabilities ?? []
    return { user, isAuthenticated, can, hasCapability: can, canAny, isAdmin, caps, ...roleFlagsOf(user, can) }
  }, [user, isAuthenticated])
}

/** Which of these rights somebody has. Administrators and holders of one of the posts have them all. */
export function useRights<Right extends string>(codes: Record<Right, Capability>, ...posts: (keyof RoleFlags)[]) {
  const flags = useRoleFlags()
  const hasAll = flags.isAdmin || posts.some((post) => !!flags[post])
  const rights = Object.entries<Capability>(codes).map(([right, code]) => [right, hasAll || flags.can(code)])
  return Object.fromEntries(rights) as Record<Right, boolean>
}
