/*
 * Lists the cooperative's officers as staff with a login and a post each; the member seeds refer
 * to `ketuakoperasi` by login and repeat the name, so both must change together.
 */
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
  {
    login: 'sekretariskoperasi',
    shows: 'sekretaris koperasi',
    name: 'Lilis Suryani, S.E.',
    gender: 'P',
    role: 'TENDIK',
    post: 'SEKRETARIS_KOPERASI',
  },
  {
    login: 'pengawaskoperasi',
    shows: 'pengawas koperasi',
    name: 'H. Maman Sulaeman',
    gender: 'L',
    role: 'TENDIK',
    post: 'PENGAWAS_KOPERASI',
  },
]
