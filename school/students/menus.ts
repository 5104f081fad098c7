import type { Menus } from '../seed/menus.ts'

export const menus: Menus = {
  Akademik: `
    10070 | /academic/siswa | Siswa | GraduationCap | academic.students.view.list academic.homeroom.manage | ADMIN
    10080 | /academic/siswa-cards | Kartu Siswa | IdCard | academic.students.update | ADMIN
    10090 | /academic/buku-induk | Buku Induk | BookUser | academic.students.view.list | ADMIN
    10100 | /academic/transition | Kenaikan & Kelulusan | RefreshCw | academic.transitions.manage | ADMIN
  `,
}
