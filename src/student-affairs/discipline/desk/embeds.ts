import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** The duty desk. */
export const StaffPiketOperasionalTab: ComponentType = MissingModule
