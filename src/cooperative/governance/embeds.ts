import { lazy, type ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** The cooperative's home. */
export const CooperativeDashboard: ComponentType = MissingModule

/** What a member has in the cooperative, and does there. */
export const UniversalCoopMemberView: ComponentType = MissingModule

export const NonMemberBanner = lazy(() => import('./NonMemberBanner'))

export const ReceiptIdChip = lazy(() => import('./ReceiptIdChip'))

export { CoopFiscalYearSelector } from '@/cooperative/governance/shu/embeds'
