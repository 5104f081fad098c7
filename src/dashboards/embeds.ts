import { lazy, type ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

export { AdminDashboard } from '@/dashboards/admin/embeds'
export { DailyExecutiveBriefingModal } from '@/dashboards/briefing/embeds'
export { KepalaSekolahDashboard } from '@/dashboards/principal/embeds'
export { KaprogDashboard } from '@/dashboards/programme/embeds'
export { WaliKelasDashboard } from '@/dashboards/homeroom/embeds'

export { SiswaDashboard } from '@/dashboards/student/embeds'

/** What parents see of their child. */
export const ParentDashboard: ComponentType = MissingModule

/** The month's attendance of the whole school. */
export const AttendanceTrend = lazy(() => import('./AttendanceTrend'))
