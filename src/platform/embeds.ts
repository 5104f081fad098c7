import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** The talk with the platform's support about one ticket, as the floating messenger shows it. */
export const SupportConversation: ComponentType<{ ticketId: string }> = MissingModule
