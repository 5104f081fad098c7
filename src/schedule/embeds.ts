import { lazy, type ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'

export { StaffWeeklyScheduleWidget } from '@/schedule/week/embeds'

type TimeOff = { isOpen: boolean; onClose: () => void; guruId: string; guruName?: string; onSuccess?: () => void }

/** The hours in which a teacher is given no lessons. */
export const GuruTimeOffModal: ComponentType<TimeOff> = MissingDialog

/** Chooses classes grade by grade. */
export const ClassTiles = lazy(() => import('./ClassTiles'))
