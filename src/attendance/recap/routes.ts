/*
 * Ties the addresses of the attendance recaps and of the print page to their screens, each loaded
 * by its own dynamic import. The two recaps by student are opened by `readers`; the other entries
 * share one capability.
 */
import { readsStudentRecaps } from '@/attendance/readers'
import type { ScreenRoute } from '@/core/screen'

const capability = 'attendance.reports.view'

export const routes: ScreenRoute[] = [
  { path: '/attendance/rekap', screen: () => import('./RekapPage'), capability },
  { path: '/attendance/rekap/kelas-bulanan', screen: () => import('./RekapBulananKelasPage'), capability },
  { path: '/attendance/rekap/mapel-bulanan', screen: () => import('./RekapBulananMapelPage'), capability },
  {
    path: '/attendance/rekap/siswa-bulanan',
    screen: () => import('./RekapBulananSiswaPage'),
    readers: readsStudentRecaps,
  },
  {
    path: '/attendance/rekap/siswa-harian',
    screen: () => import('./RekapHarianSiswaPage'),
    readers: readsStudentRecaps,
  },
  { path: '/attendance/cetak-berkas', screen: () => import('./CetakBerkasAbsensiPage'), capability },
]
