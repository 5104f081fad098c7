/*
 * Holds the writes of the administration screens: accounts, passwords, roles, menu entries and the
 * copying of a post's rights. Each hook wraps an API call in `useWrite`, together with the kinds
 * of data it touches and the message for success. Saving an account does the most: it picks
 * between the platform's and the school's API, and may then carry a changed status over to the
 * student's record.
 */
import { strukturApi } from '@/academic/organisation/api'
import type { StrukturUnit } from '@/academic/organisation/rules'
import { isPlatformSuperAdmin } from '@/core/auth'
import { useWrite } from '@/core/cache'
import { logger } from '@/core/logger'
import type { Envelope } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { platformApi } from '@/platform/api'
import { siswaApi } from '@/students/api'
import { isAttending } from '@/students/rules'

import { menuApi, userApi } from './api'
import type { AccountStatus, MenuFields, Role, User } from './rules'

/**
 * The form's values as they stand; an empty `tenant_id` means that no school is chosen.
 */
type UserValues = {
  email: string
  full_name: string
  /** Empty, it stays as it is. */
  password: string
  role_id: string
  tenant_id: string
  status: AccountStatus
}

/** Changes the account, or creates one. */
export function useSaveUser(user: User | undefined, roles: Role[]) {
  // Decides, together with a chosen school, which API `save` uses.
  const isPlatform = useAuthStore((session) => isPlatformSuperAdmin(session.user?.role.name, session.user?.tenant_id))

  async function save({ password, role_id, tenant_id, ...fields }: UserValues): Promise<Envelope<unknown>> {
    // The form knows only the id, but creating through `userApi` and the rules below need the
    // role's name. It is undefined when `roles` lacks the id.
    const role = roles.find(({ id }) => id === role_id)?.name
    // An empty password is left out altogether, so an update does not send a blank one.
    const account = { ...fields, ...(password && { password }) }
    // A SUPERADMIN is sent without a school, even if one is still chosen in the form.
    const school = role !== 'SUPERADMIN' && tenant_id ? { tenant_id } : {}
    const isElsewhere = isPlatform && tenant_id !== ''
    // The platform's call takes the school as an argument and the role by id; the other takes the
    // role by name and the school in the body.
    if (!user) {
      return isElsewhere
        ? platformApi.createTenantUser(tenant_id, { ...account, role_id })
        : userApi.createUser({ ...account, role, ...school })
    }
    const body = { ...account, role_id, ...school }
    const answer = await (isElsewhere
      ? platformApi.updateTenantUser(tenant_id, user.id, body)
      : userApi.updateUser(user.id, body))
    // Runs after the account is saved and only when its status changed. A failure here is logged,
    // not thrown, because the account itself has already been stored.
    if (role === 'SISWA' && fields.status !== user.status) {
      await followStudent(user.id, fields.status).catch((error: unknown) =>
        logger.warn('Status siswa tidak mengikuti akunnya:', error),
      )
    }
    return answer
  }
  return useWrite(save, ['users', 'siswa'], {
    done: ({ message }) => message || (user ? 'Pengguna berhasil diperbarui' : 'Pengguna berhasil ditambahkan'),
  })
}

/** A student's record says whether he attends. One who has graduated or moved away keeps that. */
async function followStudent(userId: string, status: AccountStatus) {
  // An account without a student record gives undefined here, and then neither line below writes
  // anything.
  const [siswa] = (await siswaApi.list({ user_id: userId, limit: 1 })).rows
  // Switching the account off marks an attending student `TIDAK_AKTIF`; switching it on turns just
  // that status back to `AKTIF`. A student with another status who does not attend is left alone
  // both ways.
  if (siswa && status !== 'ACTIVE' && isAttending(siswa)) await siswaApi.update(siswa.id, { status: 'TIDAK_AKTIF' })
  if (siswa?.status === 'TIDAK_AKTIF' && status === 'ACTIVE') await siswaApi.update(siswa.id, { status: 'AKTIF' })
}

/**
 * Names `siswa` as well as `users`, as the batch deletion does.
 */
export const useDeleteUser = () =>
  useWrite(userApi.deleteUser, ['users', 'siswa'], {
    done: 'Pengguna berhasil dihapus',
    failed: 'An error occurred while deleting user',
  })

/**
 * The account is fixed when the hook is called; only the password is passed to the write.
 */
export const useResetPassword = (user: User) =>
  useWrite((password: string) => userApi.resetUserPassword(user, password), ['users'], {
    done: 'Password berhasil direset',
  })

type RoleValues = { name: string; description: string }

/** Changes the role with this id, or creates one. */
export const useSaveRole = (id?: string) =>
  useWrite((role: RoleValues) => (id ? userApi.updateRole(id, role) : userApi.createRole(role)), ['roles'], {
    done: id ? 'Role berhasil diperbarui' : 'Role baru berhasil dibuat',
  })

/** Copies what a post may do to the same post of every school. */
export const useDistribute = () =>
  useWrite(
    ({ id, tenant_id }: StrukturUnit) => strukturApi.distributeUnitPermissions(id, tenant_id ?? undefined),
    ['struktur'],
    { done: ({ message }) => message || 'Berhasil mendistribusikan permission' },
  )

/** Changes the menu entry with this id, or adds one. */
export const useSaveMenu = (id?: string) =>
  useWrite((menu: MenuFields) => (id ? menuApi.updateMenu(id, menu) : menuApi.createMenu(menu)), ['menus'], {
    done: id ? 'Menu berhasil diperbarui' : 'Menu berhasil ditambahkan',
  })
