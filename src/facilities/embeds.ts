import type { ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'
import { MissingModule } from '@/ui/frame/MissingModule'

/** The facilities staff's desk. */
export const SarprasDashboard: ComponentType = MissingModule

/** The tool keeper's desk. */
export const ToolmanDashboard: ComponentType = MissingModule

type DenahProps = {
  isOpen: boolean
  onClose: () => void
  highlightRoomCode?: string
  highlightLabel?: string
  eventName?: string
  readOnly?: boolean
}

/** The campus plan, with one exam room marked. */
export const CbtDenahModal: ComponentType<DenahProps> = MissingDialog
