import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** The grade books that a teacher has to fill. */
export const TeacherBukuNilaiSubTab: ComponentType = MissingModule

/** The students who need another chance. */
export const TeacherRadarRemedialSubTab: ComponentType = MissingModule

/** Assesses the student projects that a teacher leads. */
export const P5Page: ComponentType = MissingModule
