import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/attendance/petugas', screen: () => import('./PetugasList'), roles: ['ADMIN', 'GURU', 'TENDIK'] },
]
