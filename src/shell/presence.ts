export type ActiveUser = { userId: string; name: string; role: string; tabsCount: number; connectedAt: string }

export type ActiveUsers = {
  /** As the server counts: it may know of more people than it names. */
  total: number
  connections: number
  /** How many there are of each role. */
  roles: Record<string, number>
  users: ActiveUser[]
}

/** What the server and its events say of a person, under either of two names. */
export type RawUser = {
  userId?: string
  id?: string
  name?: string
  full_name?: string
  role?: string
  roleName?: string
  tabsCount?: number
  sessionCount?: number
  connectedAt?: string
}

export type RawSummary = {
  totalActiveUsers?: number
  totalOnline?: number
  totalConnections?: number
  roleCounts?: Record<string, number>
  roleBreakdown?: Record<string, number>
  users?: RawUser[]
}

const roleOf = (code?: string) => {
  const role = (code ?? '').trim().toUpperCase()
  return ['', 'UNDEFINED', 'NULL'].includes(role) ? 'ADMIN' : role
}

const cleanUser = (user: RawUser): ActiveUser => ({
  userId: user.userId ?? user.id ?? '',
  name: user.name ?? user.full_name ?? 'Pengguna',
  role: roleOf(user.role ?? user.roleName),
  tabsCount: user.tabsCount ?? user.sessionCount ?? 1,
  connectedAt: user.connectedAt ?? new Date().toISOString(),
})

export function cleanSummary(answer: RawSummary): ActiveUsers {
  const users = (answer.users ?? []).map(cleanUser)
  const total = answer.totalActiveUsers ?? answer.totalOnline ?? users.length
  const roles: Record<string, number> = {}
  for (const [code, count] of Object.entries(answer.roleCounts ?? answer.roleBreakdown ?? {})) {
    const role = roleOf(code)
    roles[role] = (roles[role] ?? 0) + count
  }
  return { total, connections: answer.totalConnections ?? total, roles, users }
}

/** Another tab of somebody who is there already changes his entry, not the counts. The total is announced apart. */
export function withUser(summary: ActiveUsers, news: RawUser): ActiveUsers {
  const user = cleanUser(news)
  const total = Math.max(1, summary.total)
  if (summary.users.some(({ userId }) => userId === user.userId)) {
    return { ...summary, total, users: summary.users.map((old) => (old.userId === user.userId ? user : old)) }
  }
  return { ...summary, total, roles: counted(summary.roles, user.role, 1), users: [user, ...summary.users] }
}

export function withoutUser(summary: ActiveUsers, { userId, role, roleName }: RawUser): ActiveUsers {
  const leaver = summary.users.find((user) => user.userId === userId)
  const users = summary.users.filter((user) => user !== leaver)
  const left = (role ?? roleName)?.trim().toUpperCase() || leaver?.role
  return {
    ...summary,
    total: Math.max(0, summary.total - 1),
    roles: left ? counted(summary.roles, left, -1) : summary.roles,
    users,
  }
}

/** A role with nobody left is not listed. */
function counted(roles: Record<string, number>, role: string, change: number) {
  const { [role]: before = 0, ...others } = roles
  const now = before + change
  return now > 0 ? { ...others, [role]: now } : others
}

export type CountNews = { activeUsers?: unknown; totalOnline?: unknown; count?: unknown }

export function withCount(summary: ActiveUsers, { activeUsers, totalOnline, count }: CountNews): ActiveUsers {
  const total = activeUsers ?? totalOnline ?? count
  return typeof total === 'number' ? { ...summary, total } : summary
}
