import { mentions } from '@/core/search'

export type AccountStatus = 'ACTIVE' | 'INACTIVE'

/** An account, as the administrators of a school or of the platform see it. */
export type User = {
  id: string
  email: string
  full_name: string
  /** The role's name. */
  role: string
  role_id: string
  tenant_id: string
  status: AccountStatus
  /** Of a teacher or another employee. */
  nip?: string
}

export type UserFilters = {
  search: string
  /** A role's name. */
  role: string
  status: 'active' | 'inactive' | ''
  /** A school's id: only the platform's staff see those of several. */
  tenant: string
}

export type Role = {
  id: string
  name: string
  description: string | null
  /** The codes of what its holders may do. Unknown when the answer does not tell. */
  permissions?: string[]
}

/** One entry of the catalogue of rights. */
export type Permission = {
  /** `family.module.action` */
  id: string
  group?: string
  module?: string
  description?: string
}

/** What one user may do by role and posts together. */
export type EffectiveCapabilities = {
  full_name: string
  role: string
  positions: { id: string; name: string }[]
  capabilities: string[]
}

export type MenuRolePermission = {
  role_id: string
  can_view: boolean
  can_create: boolean
  can_update: boolean
  can_delete: boolean
}

/** What the form of a menu entry changes. */
export type MenuFields = {
  name: string
  path: string
  /** An icon's name. */
  icon: string
  parent_id: string | null
  /** Its place among its neighbours. */
  order: number
  is_active: boolean
  /** Only for those whose duty as an officer is on. */
  requires_petugas_active: boolean
  /** The right that shows the entry to holders of a post. */
  capability: string | null
}

export type MenuItem = MenuFields & { id: string; menuRoles: MenuRolePermission[]; children: MenuItem[] }

/** A menu entry in a flat list, which still knows how deep it lay. */
type MenuLine = { menu: MenuItem; depth: number }

/** All entries at any depth, each before those below it. */
export const flattenMenus = (menus: MenuItem[], depth = 0): MenuLine[] =>
  menus.flatMap((menu) => [{ menu, depth }, ...flattenMenus(menu.children, depth + 1)])

/** Posts are looked for by name or position code. */
export const isNamed =
  (text: string) =>
  ({ nama, kode }: { nama: string; kode: string }) =>
    mentions(text, `${nama} ${kode}`)

export type ActivityLogEntry = {
  id: string
  action: string
  description: string
  created_at: string
  /** Nobody, when the system itself was at work. */
  user?: { name?: string; email?: string } | null
}

export type ActivityLogFilters = {
  search: string
  selectedUser: string
  selectedAction: string
  /** `2026-12-26` */
  dateFrom: string
  dateTo: string
}

/** Tells accounts apart across schools: a cloned school has its original's ids. */
export const accountKey = ({ tenant_id, id }: User) => `${tenant_id}/${id}`

export function accountOf(key: string) {
  const [tenant_id = '', ...id] = key.split('/')
  return { tenant_id, id: id.join('/') }
}
