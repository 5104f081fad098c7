/*
 * Places the WhatsApp settings page under `Pengaturan`, for `ADMIN`.
 */
import type { Menus } from '../seed/menus.ts'

export const menus: Menus = {
  Pengaturan: [
    [21040, '/settings/whatsapp', 'Pengaturan WhatsApp', 'MessageSquare', 'whatsapp.manage.config', 'ADMIN'],
  ],
}
