import type { ScreenRoute } from '@/core/screen'

const capability = 'attendance.reports.view'

export const routes: ScreenRoute[] = [
  { path: '/attendance/rekap', screen: () => import('./RekapPage'), capability },
  { path: '/attendance/rekap/kelas-bulanan', screen: () => import('./RekapBulananKelasPage'), capability },
  { path: '/attendance/rekap/mapel-bulanan', screen: () => import('./RekapBulananMapelPage'), capability },
  // Students look themselves up on these two.
  { path: '/attendance/rekap/siswa-bulanan', screen: () => import('./RekapBulananSiswaPage') },
  { path: '/attendance/rekap/siswa-harian', screen: () => import('./RekapHarianSiswaPage') },
  { path: '/attendance/cetak-berkas', screen: () => import('./CetakBerkasAbsensiPage'), capability },
]
