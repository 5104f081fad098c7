import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [{ path: '/rapor/cetak', screen: () => import('./CetakRaporView') }]
