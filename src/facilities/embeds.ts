import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** The facilities staff's desk. */
export const SarprasDashboard: ComponentType = MissingModule

/** The tool keeper's desk. */
export const ToolmanDashboard: ComponentType = MissingModule
