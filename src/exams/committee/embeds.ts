import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** The questions that a teacher has to write. */
export const TeacherCbtDutyCard: ComponentType = MissingModule
