import { lazy, type ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'
import { MissingModule } from '@/ui/frame/MissingModule'

/** A teacher's week, with its lesson hours. */
export const StaffWeeklyScheduleWidget: ComponentType<{ guruId?: string }> = MissingModule

type TimeOff = { isOpen: boolean; onClose: () => void; guruId: string; guruName?: string; onSuccess?: () => void }

/** The hours in which a teacher is given no lessons. */
export const GuruTimeOffModal: ComponentType<TimeOff> = MissingDialog

/** Chooses classes grade by grade. */
export const ClassTiles = lazy(() => import('./ClassTiles'))
