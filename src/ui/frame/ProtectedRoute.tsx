/*
 * Decides by the signed-in user what a route or a spot on a page shows. `ProtectedRoute` asks in
 * order for a session, a loaded user, a role and a capability, and the first one lacking settles
 * the outcome. `AttendanceAccessRoute` lets staff through at once and asks the server about
 * others. `RoleSwitch` refuses nobody; it picks one of the elements it was given.
 */
import { useEffect, useState, type ReactNode } from 'react'
import { Navigate, Outlet, useLocation } from 'react-router'

import { isPlatformSuperAdmin, useAuth, userHasCapability, type Capability } from '@/core/auth'
import { getMyPetugasStatus } from '@/core/authApi'
import { hasRole } from '@/core/permissions'
import { useRoleFlags } from '@/core/rights'
import type { RoleFlags } from '@/core/roles'
import { holdsAny } from '@/core/viewer'
import { AppButton } from '@/ui/controls/AppButton'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

type Props = {
  children?: ReactNode
  requiredRoles?: string[]
  requiredRole?: string
  /** Codes in a list, or in one text with commas between. Any one opens. */
  requiredCapability?: Capability | `${Capability},${string}` | Capability[]
  /** Their holders need no capability. */
  posts?: (keyof RoleFlags)[]
}

const Waiting = () => <LoadingIndicator size="lg" className="min-h-dvh" />

/** Shows what only some may see. The server decides again. */
export function ProtectedRoute({ children, requiredRoles, requiredRole, requiredCapability, posts = [] }: Props) {
  const { user, isAuthenticated, isLoading } = useAuth()
  const flags = useRoleFlags()
  const location = useLocation()
  // `replace` keeps the guarded address out of the history, so "back" does not run into this
  // redirect again. `from` carries path and query, not the hash.
  if (!isAuthenticated) return <Navigate to="/login" state={{ from: location.pathname + location.search }} replace />
  // A user who is read again keeps the page, and what was typed into it.
  if (!user) return isLoading ? <Waiting /> : <ConnectionError />

  // The list wins over the single role. With neither, or with an empty list, no role is asked for.
  const roles = requiredRoles ?? (requiredRole ? [requiredRole] : [])
  if (roles.length && !roles.some((role) => hasRole(user, role))) {
    return <Refused reason={`Required roles: ${roles.join(', ')}, Your role: ${user.role.name}`} />
  }
  // 'attendance.scan, dashboard.view.gerbang' becomes two codes. Blank pieces, as after a trailing
  // comma, are dropped, or they would count as a code that has to be held.
  const codes = [requiredCapability ?? []]
    .flat()
    .flatMap((code) => code.split(','))
    .map((code) => code.trim() as Capability)
    .filter(Boolean)
  // A post replaces the capability, not the role: the role check above has already been passed.
  if (codes.length && !holdsAny(flags, posts) && !codes.some((code) => userHasCapability(user, code))) {
    return <Refused reason={`Required capability: ${codes.join(', ')}`} />
  }
  return children ?? <Outlet />
}

const ConnectionError = () => (
  <Message title="Connection Error" text="Unable to load user profile. Please check your connection.">
    <AppButton onClick={() => location.reload()}>Retry</AppButton>
  </Message>
)

const Refused = ({ reason }: { reason: string }) => (
  <Message title="Access Denied" text="You don't have permission to access this page.">
    <p className="text-sm text-muted">{reason}</p>
  </Message>
)

const Message = ({ title, text, children }: { title: string; text: string; children: ReactNode }) => (
  <div
    role="alert"
    className="grid min-h-96 place-content-center justify-items-center gap-3 px-gutter text-center wrap-anywhere"
  >
    <h2 className="text-xl font-semibold">{title}</h2>
    <p className="text-base text-muted">{text}</p>
    {children}
  </div>
)

/**
 * Any one of these is enough.
 */
const attendanceRights: Capability[] = [
  'attendance.scan',
  'dashboard.view.gerbang',
  'attendance.sessions.create',
  'attendance.sessions.view.list',
  'academic.schedules.view.list',
  'attendance.schedules.view.list',
  'dashboard.view.kurikulum',
]

/** The attendance pages are for staff with a right to them, and for students who keep their class's attendance. */
export function AttendanceAccessRoute() {
  const { user, isAuthenticated, isLoading } = useAuth()
  const isStaff =
    !!user &&
    (['SUPERADMIN', 'ADMIN'].includes(user.role.name) ||
      attendanceRights.some((code) => user.capabilities?.includes(code)))
  // Kept together with the id it was asked for, so that one user's answer does not open the pages
  // for the next: after a change of user the ids differ and the page waits again.
  const [answer, setAnswer] = useState<{ id: string; isOfficer: boolean }>()
  const id = user?.id
  // Staff need no answer, so none is asked for. A request that fails counts as "not an officer"
  // and leads to the dashboard, instead of leaving the indicator on screen.
  useEffect(() => {
    if (!id || isStaff) return
    const note = (isOfficer: boolean) => setAnswer({ id, isOfficer })
    getMyPetugasStatus().then(
      ({ data }) => note(data.active),
      () => note(false),
    )
  }, [id, isStaff])

  if (isStaff) return <Outlet />
  // With a user, unknown means that no answer for this id has come yet, which includes the first
  // render, before the effect has run. Without one, it means that the user is still being read;
  // otherwise the redirect below applies.
  const isUnknown = user ? answer?.id !== id : isAuthenticated && isLoading
  if (isUnknown) return <LoadingIndicator className="min-h-96" />
  return answer?.isOfficer ? <Outlet /> : <Navigate to="/dashboard" replace />
}

type Elements = { superadmin?: ReactNode; admin?: ReactNode; guru?: ReactNode; siswa?: ReactNode; fallback?: ReactNode }

/** One element for each kind of user. */
export function RoleSwitch({ superadmin, admin, guru, siswa, fallback = null }: Elements) {
  // The order matters, as a user can be of several kinds. Apart from the platform's
  // super-administrator, a kind without an element is passed over: an 'ADMIN' who also teaches
  // gets `guru` when no `admin` was given. The super-administrator ends at the first check, so
  // without a `superadmin` element nothing is shown, not the fallback.
  const { user, isLoading } = useAuth()
  if (!user && isLoading) return <LoadingIndicator size="sm" />
  const role = user?.role.name
  if (isPlatformSuperAdmin(role, user?.tenant_id)) return superadmin
  if (role === 'ADMIN' && admin) return admin
  if ((role === 'GURU' || user?.isTeacher || user?.guru_profile) && guru) return guru
  if ((role === 'SISWA' || user?.isStudent) && siswa) return siswa
  return fallback
}
