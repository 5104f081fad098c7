import type { Person } from '../seed/staff.ts'

export const staff: Person[] = [
  {
    login: 'ketuakoperasi',
    shows: 'ketua koperasi',
    name: 'Drs. Wahyu Nugroho',
    gender: 'L',
    role: 'TENDIK',
    post: 'KETUA_KOPERASI',
  },
]
