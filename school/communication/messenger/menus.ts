/*
 * Places the messages and notifications pages under `Komunikasi`, both for the same four roles.
 */
import type { Menus } from '../../seed/menus.ts'

export const menus: Menus = {
  Komunikasi: [
    [20510, '/communication', 'Pesan & Rapat', 'MessageSquare', '', 'ADMIN', 'GURU', 'TENDIK', 'SISWA'],
    [20520, '/notifications', 'Notifikasi', 'Bell', '', 'ADMIN', 'GURU', 'TENDIK', 'SISWA'],
  ],
}
