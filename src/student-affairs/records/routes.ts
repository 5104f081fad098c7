/*
 * Maps the addresses of the achievement, catalogue and roster screens to imports that load on
 * demand; both roster addresses share one loader.
 */
import type { ScreenRoute } from '@/core/screen'

const roster = { screen: () => import('./SiswaKasusPage') }

export const routes: ScreenRoute[] = [
  { path: '/kesiswaan/prestasi', screen: () => import('./PrestasiView') },
  { path: '/kesiswaan/jenis-pelanggaran', screen: () => import('./SettingsPage') },
  { path: '/bpbk/siswa', ...roster },
  { path: '/bpbk/siswa/:siswaId', ...roster, example: '/bpbk/siswa/siswa-0001' },
]
