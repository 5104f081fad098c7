/*
 * Lists the printing screen's path, its view, imported on demand, and its readers.
 */
import type { ScreenRoute } from '@/core/screen'
import { printsReports } from '@/grades/readers'

export const routes: ScreenRoute[] = [
  { path: '/rapor/cetak', screen: () => import('./CetakRaporView'), readers: printsReports },
]
