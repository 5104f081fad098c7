import { useMemo } from 'react'

import { rightsOf } from '@/core/auth'
import { useAuthStore } from '@/core/session'

import { roleFlagsOf } from './rules'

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
