import { lazy } from 'react'

/** The staff office at a glance. `hideLayout` for hosts with a frame of their own. */
export const KepegawaianDashboard = lazy(() => import('./KepegawaianDashboard'))
/** Everybody's papers; also a section of the administrator's workspace. */
export const MemberDocsPage = lazy(() => import('./MemberDocsPage'))
