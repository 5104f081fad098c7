import type { Person } from '../seed/staff.ts'

export const staff: Person[] = [
  {
    login: 'konselor',
    shows: 'konselor tamu, tanpa hak memulihkan',
    name: 'Nadia Kusumawardani, M.Psi.',
    gender: 'P',
    role: 'TENDIK',
    // Without the post, which would also let her restore what was deleted.
    capabilities: ['bpbk.view', 'bpbk.manage', 'view_bpbk', 'bk.cases.view.list', 'bk.cases.manage'],
  },
]
