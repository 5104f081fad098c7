/*
 * Describes the reads behind the administration screens as query options: accounts, roles,
 * permissions, schools, menus and the activity log. The account queries share the prefix `users`,
 * so invalidating that prefix reaches them all. Filters are part of the key, which gives each
 * combination and page its own cache entry.
 */
import { keepPreviousData, queryOptions, skipToken } from '@tanstack/react-query'

import { activityLogApi, menuApi, userApi } from './api'
import { accountOf, type ActivityLogFilters, type AccountStatus, type UserFilters } from './rules'

/**
 * Five minutes, in milliseconds.
 */
const staleTime = 300_000
const meta = { shows: ['guru', 'siswa', 'struktur', 'roles'] } as const

/**
 * Asks for a single row because only `total` is used. Without a status, `filter` is undefined and
 * spreading it adds nothing, so everybody is counted.
 */
const countUsers = async (status?: AccountStatus) => {
  const filter = status && ({ status: status === 'ACTIVE' ? 'active' : 'inactive' } as const)
  return (await userApi.getUsers({ limit: 1, ...filter })).total
}

export const userQueries = {
  list: (filter: UserFilters & { page: number; limit: number }) =>
    queryOptions({
      queryKey: ['users', 'list', filter],
      meta,
      queryFn: () => userApi.getUsers(filter),
      placeholderData: keepPreviousData,
    }),
  /** Everybody, for pickers. */
  whole: () => queryOptions({ queryKey: ['users', 'whole'], meta, queryFn: userApi.getAllUsers, staleTime }),
  stats: () =>
    queryOptions({
      queryKey: ['users', 'stats'],
      meta,
      // The three counts run side by side, and one failure fails them all, so no partial figures
      // appear.
      queryFn: async () => {
        const [total, active, inactive] = await Promise.all([
          countUsers(),
          countUsers('ACTIVE'),
          countUsers('INACTIVE'),
        ])
        return { total, active, inactive }
      },
    }),
  // Takes a key made by `accountKey`: `t1/u7` is split into school `t1` and id `u7`. Without a
  // key, `skipToken` keeps the query from running.
  capabilities: (key?: string) =>
    queryOptions({
      queryKey: ['users', 'capabilities', key],
      meta: { shows: ['roles', 'struktur'] },
      queryFn: key ? () => userApi.getEffectiveCapabilities(accountOf(key)) : skipToken,
    }),
}

export const rolesQuery = () => queryOptions({ queryKey: ['roles'], queryFn: userApi.getRoles, staleTime })

/**
 * The catalogue never goes stale by age; only an invalidation or an explicit refetch reads it
 * anew.
 */
export const permissionsQuery = () =>
  queryOptions({ queryKey: ['permissions'], queryFn: userApi.getPermissions, staleTime: Infinity })

export const tenantOptionsQuery = () =>
  queryOptions({ queryKey: ['tenants', 'options'], queryFn: userApi.getTenantFilterOptions, staleTime })

export const menuTreeQuery = () =>
  queryOptions({ queryKey: ['menus', 'tree'], queryFn: () => menuApi.getMenuTree('management') })

export const activityLogQuery = (filters: ActivityLogFilters & { page: number; limit: number }) =>
  queryOptions({
    queryKey: ['activity-logs', filters],
    queryFn: () => {
      // Translates the names of the filter form into those of the request, such as `selectedUser`
      // into `user_id`.
      const { page, limit, search, selectedUser, selectedAction, dateFrom, dateTo } = filters
      const period = { date_from: dateFrom, date_to: dateTo }
      return activityLogApi.getActivityLogs({
        page,
        limit,
        search,
        user_id: selectedUser,
        action: selectedAction,
        ...period,
      })
    },
    placeholderData: keepPreviousData,
  })
