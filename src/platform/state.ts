/*
 * Tells from the signed-in session whether the user holds a platform role.
 */
import { useAuthStore } from '@/core/session'

import { platformRoles } from './rules'

export const useIsPlatformStaff = () => useAuthStore(({ user }) => platformRoles.includes(user?.role.name ?? ''))
