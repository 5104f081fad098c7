import type { ComponentType } from 'react'

import type { DenahPlan, Highlight, RoomRow } from '@/facilities/plan/rules'
import { MissingDialog } from '@/ui/frame/MissingDialog'
import { MissingModule } from '@/ui/frame/MissingModule'

/** The facilities staff's desk. */
export const SarprasDashboard: ComponentType = MissingModule

/** The tool keeper's desk. */
export const ToolmanDashboard: ComponentType = MissingModule

// Sections of a desk. Each offers only what its user may do.
export const SarprasInventarisTab: ComponentType = MissingModule
export const SarprasPeminjamanTab: ComponentType = MissingModule
export const SarprasPerbaikanTab: ComponentType = MissingModule
export const SarprasDenahTab: ComponentType = MissingModule

type DenahProps = Highlight & { isOpen: boolean; onClose: () => void; roomMappings?: RoomRow[]; isReadOnly?: boolean }

/** The campus plan in a dialog, with one exam room marked. */
export const CbtDenahModal: ComponentType<DenahProps> = MissingDialog

/** Shows the plans that it is given and asks the server nothing: for open pages. Clean them with `cleanPlan`. */
export const DenahViewer: ComponentType<Highlight & { plans: DenahPlan[] }> = MissingModule
