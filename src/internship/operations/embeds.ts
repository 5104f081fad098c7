import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** The desk of a teacher who looks after interns. */
export const PembimbingPklDashboard: ComponentType = MissingModule
