import { lazy } from 'react'

export { ParentDashboard } from '@/apps/parent/embeds'
export { AdminDashboard } from '@/dashboards/admin/embeds'
export { DailyExecutiveBriefingModal } from '@/dashboards/briefing/embeds'
export { KepalaSekolahDashboard } from '@/dashboards/principal/embeds'
export { KaprogDashboard } from '@/dashboards/programme/embeds'
export { WaliKelasDashboard } from '@/dashboards/homeroom/embeds'

export { SiswaDashboard } from '@/dashboards/student/embeds'

/** The month's attendance of the whole school. */
export const AttendanceTrend = lazy(() => import('./AttendanceTrend'))
