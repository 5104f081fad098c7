/*
 * Adds the page for editing the public website to the settings menu, tied to `portal.manage`.
 */
import type { Menus } from '../seed/menus.ts'

export const menus: Menus = {
  Pengaturan: [[21085, '/management/web-sekolah', 'Web Sekolah Publik', 'Globe', 'portal.manage', 'ADMIN']],
}
