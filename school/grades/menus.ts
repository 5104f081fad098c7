import type { Menus } from '../seed/menus.ts'

export const menus: Menus = {
  Rapor: `
    13010 | /rapor/input-nilai | Input Nilai Rapor | Star | academic.activities.grades.update | ADMIN GURU
    13020 | /rapor/nilai | Nilai Siswa | ClipboardList | academic.activities.grades.view | ADMIN SISWA
    13030 | /rapor/eskul | Nilai Ekstrakurikuler | Trophy | rapor.settings.view | ADMIN
    13040 | /rapor/cetak | Cetak Rapor & Catatan Wali | Printer | academic.homeroom.manage | ADMIN
  `,
}
