// What a user's record allows. The practice school asks here, too: nothing of the page's own is imported.
import type { Capability } from './auth'
import type { SessionUser } from './session'

const STUDENT_RIGHTS: Capability[] = ['cbt.exam.take', 'core.auth.logout']

/** The platform's own administrator, who belongs to no school. */
export const isPlatformSuperAdmin = (role?: string, tenantId?: string | null) =>
  role === 'SUPERADMIN' && ['', 'system'].includes((tenantId ?? '').trim().toLowerCase())

export const hasRole = ({ role, tenant_id }: SessionUser, wanted: string) =>
  role.name === wanted && (wanted !== 'SUPERADMIN' || isPlatformSuperAdmin(role.name, tenant_id))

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
