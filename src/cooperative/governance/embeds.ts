import { lazy } from 'react'

export { CooperativeDashboard } from '@/cooperative/governance/board/embeds'
export { UniversalCoopMemberView } from '@/cooperative/governance/portal/embeds'

export const NonMemberBanner = lazy(() => import('./NonMemberBanner'))

export const ReceiptIdChip = lazy(() => import('./ReceiptIdChip'))

export { CoopFiscalYearSelector } from '@/cooperative/governance/shu/embeds'
