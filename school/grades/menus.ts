/*
 * Lists the entries of the `Rapor` menu as tuples: a number, the page's path, its label, an icon
 * name, one or more rights parted by spaces, and then the roles, so the order within a row
 * matters.
 */
import type { Menus } from '../seed/menus.ts'

export const menus: Menus = {
  Rapor: [
    [13010, '/rapor/input-nilai', 'Input Nilai Rapor', 'Star', 'academic.activities.grades.update', 'ADMIN', 'GURU'],
    [13020, '/rapor/p5', 'Penilaian Projek P5', 'Sprout', 'academic.activities.grades.update', 'ADMIN', 'GURU'],
    [13030, '/rapor/eskul', 'Nilai Ekstrakurikuler', 'Trophy', 'rapor.settings.view', 'ADMIN'],
    [13040, '/rapor/cetak', 'Cetak Rapor & Catatan Wali', 'Printer', 'rapor.manage rapor.cetak', 'ADMIN'],
    [13050, '/rapor/staging', 'Penampung Google Sheet', 'FileSpreadsheet', 'rapor.manage', 'ADMIN'],
    [13060, '/rapor/pengaturan', 'Pengaturan Rapor', 'Settings', 'rapor.settings.view', 'ADMIN'],
  ],
}
