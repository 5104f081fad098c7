import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

export * from '@/student-affairs/activities/programmes/embeds'

/** The desk of the clubs and their coaches. */
export const EkskulDashboard: ComponentType = MissingModule

/** The desk of the cadet programme. */
export const KetarunaanDashboard: ComponentType = MissingModule

/** The desk of the Dhuha programme. */
export const DhuhaDashboard: ComponentType = MissingModule

type PolicyPanel = { scope?: string; readOnly?: boolean; compact?: boolean; className?: string }

/** Which teachers must attend each activity. */
export const KegiatanWajibPolicyPanel: ComponentType<PolicyPanel> = MissingModule
