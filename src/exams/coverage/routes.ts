/*
 * Registers the page at /cbt/public-matrix, loaded on demand and marked open.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/cbt/public-matrix', screen: () => import('./CbtPublicMatrixPage'), open: true },
]
