import { lazy } from 'react'

export { StaffWeeklyScheduleWidget } from '@/schedule/week/embeds'

export { GuruTimeOffModal } from '@/schedule/activities/embeds'

/** Chooses classes grade by grade. */
export const ClassTiles = lazy(() => import('./ClassTiles'))
