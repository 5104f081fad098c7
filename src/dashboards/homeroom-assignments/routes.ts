import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [{ path: '/kurikulum/wali-kelas', screen: () => import('./WaliKelasView') }]
