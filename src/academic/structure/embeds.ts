import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** Where the school words what each role and position is to do. */
export const JobdeskSettingsPanel: ComponentType = MissingModule

/** What the signed-in user is to do. */
export const MyJobdeskWidget: ComponentType = MissingModule
