import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** The talk with the platform's support about one ticket, as the floating messenger shows it. */
export const SupportConversation: ComponentType<{ ticketId: string }> = MissingModule

/** All of a school's settings. */
export const SettingsPage: ComponentType = MissingModule

/** The school's profile, letterhead, logos and theme. */
export const TenantSettingsView: ComponentType = MissingModule

/** The school's rules of attendance. */
export const TenantAttendanceForm: ComponentType = MissingModule
