import type { ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'
import { MissingModule } from '@/ui/frame/MissingModule'

/** The principal's view of the whole school. */
export const KepalaSekolahDashboard: ComponentType = MissingModule

/** The administrator's console. */
export const AdminDashboard: ComponentType = MissingModule

/** The desk of a vocational programme. */
export const KaprogDashboard: ComponentType = MissingModule

export { WaliKelasDashboard } from '@/dashboards/homeroom/embeds'

/** A student's own pages. */
export const SiswaDashboard: ComponentType = MissingModule

/** What parents see of their child. */
export const ParentDashboard: ComponentType = MissingModule

/** The principal's summary of the day, and its sending by WhatsApp. */
export const DailyExecutiveBriefingModal: ComponentType<{ isOpen: boolean; onClose: () => void }> = MissingDialog
