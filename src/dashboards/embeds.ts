import { lazy } from 'react'

export { AdminDashboard } from '@/dashboards/admin/embeds'
export { DailyExecutiveBriefingModal } from '@/dashboards/briefing/embeds'
export { KepalaSekolahDashboard } from '@/dashboards/principal/embeds'
export { KaprogDashboard } from '@/dashboards/programme/embeds'
export { WaliKelasDashboard } from '@/dashboards/homeroom/embeds'

export { SiswaDashboard } from '@/dashboards/student/embeds'

/** The month's attendance of the whole school. */
export const AttendanceTrend = lazy(() => import('./AttendanceTrend'))

/** What parents see of their child. */
export const ParentDashboard = lazy(() => import('./ParentHome'))
