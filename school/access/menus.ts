/*
 * Puts the pages for users and roles into the Pengaturan menu.
 */
import type { Menus } from '../seed/menus.ts'

export const menus: Menus = {
  Pengaturan: [
    [21010, '/users', 'Pengguna', 'Users', 'core.users.view.list', 'ADMIN'],
    [21020, '/management/roles', 'Hak Akses & Role', 'Key', 'core.users.roles.update', 'ADMIN'],
  ],
}
