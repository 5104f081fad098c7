import { lazy } from 'react'

/** A student's own pages. */
export const SiswaDashboard = lazy(() => import('@/dashboards/student/SiswaDashboard'))
/** What parents see of their child. */
export const ParentDashboard = lazy(() => import('./ParentHome'))
/** The desk of a homeroom teacher, for the one class. */
export const WaliKelasDashboard = lazy(() => import('@/dashboards/homeroom/WaliKelasDashboard'))
/** The desk of a vocational programme. */
export const KaprogDashboard = lazy(() => import('@/dashboards/programme-head/KaprogDashboard'))
/** The principal's view of the whole school. */
export const KepalaSekolahDashboard = lazy(() => import('@/dashboards/principal/KepalaSekolahDashboard'))
/** The principal's summary of the day, and its sending by WhatsApp. */
export const DailyExecutiveBriefingModal = lazy(() => import('@/dashboards/briefing/DailyExecutiveBriefingModal'))
/** The administrator's console. */
export const AdminDashboard = lazy(() => import('@/dashboards/admin/AdminDashboard'))
/** The month's attendance of the whole school. */
export const AttendanceTrend = lazy(() => import('./AttendanceTrend'))
