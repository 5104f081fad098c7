/*
 * Ties the calendar's paths to screens loaded on demand; the presets need SUPERADMIN.
 */
import type { ScreenRoute } from '@/core/screen'

export const routes: ScreenRoute[] = [
  { path: '/kurikulum/kalender', screen: () => import('./KalenderAkademikView') },
  { path: '/superadmin/calendar-presets', screen: () => import('./CalendarPresetsPage'), roles: ['SUPERADMIN'] },
]
