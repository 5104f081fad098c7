/*
 * Adds the settings, tunnel and help pages to the Pengaturan menu, each with the roles it is for.
 */
import type { Menus } from '../seed/menus.ts'

export const menus: Menus = {
  Pengaturan: [
    [21030, '/settings', 'Pengaturan Sekolah', 'Settings', 'core.system.config.view', 'ADMIN'],
    [21080, '/settings/tamsu-tunnel', 'Tamsu Tunnel', 'Wifi', '', 'ADMIN'],
    [21090, '/support', 'Bantuan', 'LifeBuoy', 'core.system.config.view', 'ADMIN', 'GURU', 'TENDIK'],
  ],
}
