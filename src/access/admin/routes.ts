/*
 * Ties the path of each administration screen to its page and to the capabilities or roles named
 * for it. Pages are dynamic imports, requested when `screen` is called.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/users', screen: () => import('./UsersPage'), capability: 'core.users.view.list' },
  { path: '/management/roles', screen: () => import('./RoleManagementPage'), capability: 'core.users.roles.update' },
  // What is set here holds for every school.
  { path: '/management/menus', screen: () => import('./MenuManagementPage'), roles: ['SUPERADMIN'] },
  {
    path: '/academic/staff-logs',
    screen: () => import('./StaffActivityLogPage'),
    capability: ['core.users.view.list', 'core.system.config.view'],
  },
]
