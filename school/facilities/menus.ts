/*
 * Supplies the Sarpras group of the menu: the loans entry names four roles, while inventory and
 * repairs name ADMIN alone.
 */
import type { Menus } from '../seed/menus.ts'

export const menus: Menus = {
  Sarpras: [
    [18010, '/sarpras/inventory', 'Inventaris', 'Package', 'sarpras.inventory.view.list', 'ADMIN'],
    // Everybody at school may borrow.
    [
      18020,
      '/sarpras/loans',
      'Peminjaman Alat & Ruang',
      'Boxes',
      'sarpras.loans.view.list',
      'ADMIN',
      'GURU',
      'TENDIK',
      'SISWA',
    ],
    [18030, '/sarpras/maintenance', 'Perbaikan', 'Wrench', 'sarpras.repairs.manage', 'ADMIN'],
  ],
}
