/*
 * Seeds the store manager's account, `toko`, under which the store tests sign in.
 */
import type { Person } from '../../seed/staff.ts'

export const staff: Person[] = [
  {
    login: 'toko',
    shows: 'manajer toko koperasi',
    name: 'Yanti Rosmiati',
    gender: 'P',
    role: 'TENDIK',
    post: 'MANAJER_TOKO_KOPERASI',
  },
]
