import type { ScreenRoute } from '@/core/screen'

/** Every member of the school may ask for a loan, and sees their own. */
export const routes: ScreenRoute[] = [{ path: '/sarpras/loans', screen: () => import('./SarprasLoansPage') }]
