import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** Visits to a teacher's lessons, with self-assessment and minutes. */
export const SupervisiAkademikView: ComponentType = MissingModule

/** The curriculum office's desk. */
export const KurikulumDashboard: ComponentType = MissingModule
