import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** The career centre's desk. */
export const BkkDashboard: ComponentType = MissingModule
