import type { ComponentType } from 'react'

import type { LessonHourConfig } from '@/schedule/rules'
import { MissingDialog } from '@/ui/frame/MissingDialog'

type Distribusi = { isOpen: boolean; onClose: () => void; config: LessonHourConfig; shiftId?: string }

/** The bell times on paper: of one shift, or of all that are in use. */
export const DistribusiJamPelajaranPrintModal: ComponentType<Distribusi> = MissingDialog
