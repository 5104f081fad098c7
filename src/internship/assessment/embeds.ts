import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** The pages of internship certificates and report cards, drawn on an open PDF. */
export const loadPklPages = () => import('./PklPages')

/** The industry office's desk. */
export const HubinDashboard: ComponentType = MissingModule

/** Examines interns and grades them. */
export const NilaiPklView: ComponentType = MissingModule
