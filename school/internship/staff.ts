/*
 * Supplies one extra seeded staff member, a TENDIK account with post BKK.
 */
import type { Person } from '../seed/staff.ts'

export const staff: Person[] = [
  {
    login: 'bkk',
    shows: 'bursa kerja khusus',
    name: 'Lina Kartikasari, S.Psi.',
    gender: 'P',
    role: 'TENDIK',
    post: 'BKK',
  },
]
