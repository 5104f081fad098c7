import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** The student office's desk. */
export const KesiswaanDashboard: ComponentType = MissingModule

/** The counsellors' desk. */
export const BpbkDashboard: ComponentType = MissingModule
