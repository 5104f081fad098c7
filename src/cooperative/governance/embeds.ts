/*
 * Offers the cooperative's embeddable components from one place; those declared here load on first
 * render and need a Suspense boundary above them.
 */
import { lazy } from 'react'

export { CooperativeDashboard } from '@/cooperative/desk/embeds'
export { UniversalCoopMemberView } from '@/cooperative/portal/embeds'

export const NonMemberBanner = lazy(() => import('./NonMemberBanner'))

export const ReceiptIdChip = lazy(() => import('./ReceiptIdChip'))

export { CoopFiscalYearSelector } from '@/cooperative/shu/embeds'
