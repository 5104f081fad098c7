/*
 * Turns calls for accounts, roles, menus and activity logs into requests, and brings uneven
 * answers into the shapes the screens expect. Lists of accounts and menus pass through a cleaning
 * function that fills in absent fields, so callers need not check for them. Small path builders
 * encode the ids, and the account calls that use inSchoolOf name the school when it is not the
 * session's own. Nothing is cached here.
 */
import { readPermissions } from '@/core/auth'
import { getList, getPage } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest, type List } from '@/core/request'
import { useAuthStore } from '@/core/session'
import type { Tenant } from '@/core/tenant'

import type {
  AccountStatus,
  ActivityLogEntry,
  EffectiveCapabilities,
  MenuFields,
  MenuItem,
  MenuRolePermission,
  Permission,
  Role,
  User,
  UserFilters,
} from './rules'

/**
 * Only the id is relied on. The role may come as a bare name, as an object, as null or not at all.
 */
type RawUser = Omit<Partial<User>, 'role'> & { id: string; role?: string | { id?: string; name: string } | null }

/**
 * The role 'GURU' gives that name and no id of its own, while { id: 'r1', name: 'GURU' } gives
 * both. Null or an absent role spreads to nothing and leaves the name empty. A separate role_id
 * goes before the id inside the role object. An account without a status counts as active, and an
 * empty nip becomes undefined.
 */
function cleanUser({ role, ...raw }: RawUser): User {
  const { id: roleId, name } = typeof role === 'string' ? { name: role } : { name: '', ...role }
  return {
    id: raw.id,
    email: raw.email ?? '',
    full_name: raw.full_name ?? '',
    role: name,
    role_id: raw.role_id ?? roleId ?? '',
    tenant_id: raw.tenant_id ?? '',
    status: raw.status ?? 'ACTIVE',
    nip: raw.nip || undefined,
  }
}

/** What a new or changed account is sent as. */
type UserBody = {
  email: string
  full_name: string
  status: AccountStatus
  /** Left out, it stays as it is. */
  password?: string
  role?: string
  role_id?: string
  tenant_id?: string
}

const users = '/users'
/**
 * Encoding keeps an id with a slash or a question mark within its one path segment.
 */
const user = (id: string) => `${users}/${encodeURIComponent(id)}`
const roles = `${users}/roles`
const role = (id: string) => `${roles}/${encodeURIComponent(id)}`

type Account = Pick<User, 'id' | 'tenant_id'>

/** A cloned school has its original's ids, so the platform's staff say whose account they mean. */
const inSchoolOf = ({ tenant_id }: Account) =>
  tenant_id && tenant_id !== useAuthStore.getState().user?.tenant_id ? { params: { tenant_id } } : {}

type UserList = Partial<UserFilters> & { page?: number; limit?: number }
type RoleText = { name: string; description?: string }

/** Accounts, roles and rights. The school follows from the session: its header is the request's own business. */
export const userApi = {
  // Without arguments this asks for the first ten accounts. An empty search becomes undefined, and
  // a status of 'active' is sent as 'ACTIVE'.
  getUsers: ({ page = 1, limit = 10, search, role, status, tenant }: UserList = {}) =>
    getPage(users, {
      params: { page, limit, search: search || undefined, ...chosen({ role, status: status?.toUpperCase(), tenant }) },
      clean: cleanUser,
    }),
  /** Reads an account again. Its address or its name may have changed meanwhile, hardly both. */
  findUser: async ({ id, email, full_name, tenant_id: tenant }: User) => {
    // The school narrows the search because the same id can exist in several. Up to 50 hits are
    // read for each text, so an account beyond them in both searches is not found.
    const read = (search: string) => userApi.getUsers({ search, tenant, limit: 50 })
    // Both searches run at once, and if either fails, the whole call fails.
    const found = await Promise.all([email, full_name].map(read))
    // The id decides, not the text that was searched for; undefined means that neither search
    // brought the account.
    return found.flatMap(({ rows }) => rows).find((one) => one.id === id)
  },
  // One request for at most 1000 accounts, without asking for further pages.
  getAllUsers: () => getList(users, { params: { limit: 1000 }, clean: cleanUser }),
  createUser: (data: UserBody) => apiRequest('post', users, { data }),
  updateUser: (id: string, data: UserBody) => apiRequest('put', user(id), { data }),
  // For an account of the session's own school inSchoolOf adds nothing; for one of another school
  // its tenant_id goes along as a parameter.
  deleteUser: (account: Account) => apiRequest('delete', user(account.id), inSchoolOf(account)),
  resetUserPassword: (account: Account, new_password: string) =>
    apiRequest('put', `${user(account.id)}/reset-password`, { data: { new_password }, ...inSchoolOf(account) }),
  changeMyEmail: (new_email: string, current_password: string) =>
    apiRequest('put', `${users}/me/email`, { data: { new_email, current_password } }),

  getRoles: async (): Promise<Role[]> => {
    type RawRole = Omit<Role, 'permissions'> & { permissions?: unknown }
    // A role that came without permissions stays without them instead of getting an empty list.
    // The difference matters to entryNeeds, which makes no statement about a role whose rights are
    // unknown but does so for one with none.
    return (await getList<RawRole>(roles)).map(({ permissions, ...raw }) =>
      permissions === undefined ? raw : { ...raw, permissions: readPermissions(permissions) },
    )
  },
  createRole: (data: RoleText) => apiRequest('post', roles, { data }),
  updateRole: (id: string, data: RoleText) => apiRequest('put', role(id), { data }),
  /** The list takes the place of the whole set. */
  updateRolePermissions: (id: string, permissions: string[]) =>
    apiRequest('put', `${role(id)}/permissions`, { data: { permissions } }),
  getPermissions: () => getList<Permission>(`${users}/permissions`),
  getEffectiveCapabilities: async (account: Account) => {
    const path = `${users}/effective-capabilities/${encodeURIComponent(account.id)}`
    return (await apiRequest<EffectiveCapabilities>('get', path, inSchoolOf(account))).data
  },

  /** All schools, to choose one of. */
  getTenantFilterOptions: () => getList('/tenants', { clean: ({ id, name }: Tenant) => ({ id, name }) }),
}

type RawMenu = Omit<Partial<MenuItem>, 'children'> & { id: string; children?: RawMenu[] | null }

/**
 * Calls itself for the children, so entries at every depth get the same defaults, and a leaf gets
 * an empty array even where null was sent. The defaults replace only null and undefined: an
 * is_active of false and an order of 0 are kept.
 */
const cleanMenu = ({ children, menuRoles, ...raw }: RawMenu): MenuItem => ({
  id: raw.id,
  name: raw.name ?? '',
  path: raw.path ?? '',
  icon: raw.icon ?? '',
  parent_id: raw.parent_id ?? null,
  order: raw.order ?? 0,
  is_active: raw.is_active ?? true,
  requires_petugas_active: raw.requires_petugas_active ?? false,
  capability: raw.capability ?? null,
  menuRoles: menuRoles ?? [],
  children: (children ?? []).map(cleanMenu),
})

const menu = (id: string) => `/menus/${encodeURIComponent(id)}`

export const menuApi = {
  getMenuTree: (scope: 'management') => getList('/menus', { params: { scope }, clean: cleanMenu }),
  createMenu: (data: MenuFields) => apiRequest('post', '/menus', { data }),
  updateMenu: (id: string, data: MenuFields) => apiRequest('put', menu(id), { data }),
  /** Only the roles that are named change. */
  updateMenuPermission: (id: string, permissions: MenuRolePermission[]) =>
    apiRequest('put', `${menu(id)}/permissions`, { data: { permissions } }),
}

type LogQuery = {
  page: number
  limit: number
  search?: string
  user_id?: string
  action?: string
  date_from?: string
  date_to?: string
}

export const activityLogApi = {
  /** What accounts did in the system, the latest first. */
  getActivityLogs: ({ page, limit, search, ...filters }: LogQuery): Promise<List<ActivityLogEntry>> => {
    // An empty search is turned into undefined here, while the remaining filters go through
    // chosen.
    const params = { page, limit, search: search || undefined, ...chosen(filters) }
    return getPage('/activity-logs', { params, place: 'logs' })
  },
}
